/*
 * Finds the words for a login result by walking a fixed table of code ranges from the top, and
 * yields null for a code that lies in none.
 */
#include "services/login/login_codes.h"

#include <algorithm>
#include <iterator>

namespace Tavro::Gameplay::Core::LoginSystem {

namespace {

// Each of these serves two ranges below.
constexpr LoginWording AccountTimeout{"帳號伺服器沒有回應", "Error/Login/AccountServiceTimeout"},
    AccountUnreached{"帳號伺服器連線失敗", "Error/Login/AccountServiceConnectionFailed"},
    AccountRefused{"帳號伺服器驗證失敗", "Error/Login/AccountServiceAuthenticationFailed"},
    AccountUnknown{"帳號伺服器發生未知錯誤", "Error/Login/AccountServiceUnknownError"},
    GameTimeout{"遊戲伺服器沒有回應", "Error/Login/GameServerTimeout"},
    LoginRefused{"登入伺服器驗證失敗", "Error/Login/LoginServerAuthenticationFailed"};

/// The first range that holds the code counts.
constexpr struct {
    // Both ends belong to the range. A narrow range must stand above a wide one that contains it:
    // 11001408 also lies within 11001000 to 11001999, and 41040001 within 41010001 to 43020001;
    // lower down they would never be reached.
    int32_t First, Last;
    LoginWording Words;
} Ranges[] = {
    {11001408, 11001408, AccountTimeout},
    {11011408, 11011408, AccountTimeout},
    {11001000, 11001999, AccountUnreached},
    {11011000, 11011999, AccountUnreached},
    {11010003, 11010003, AccountRefused},
    {21020006, 21020006, AccountRefused},
    {21010001, 21010008, AccountUnknown},
    {31000001, 31000005, AccountUnknown},
    {41040001, 41040001, GameTimeout},
    {41010001, 43020001, LoginRefused},
    {50000000, 50000000, {"無法連結網路", "Error/Login/Disconnected"}},
    {50000001, 50000001, {"登入伺服器沒有回應", "Error/Login/LoginServerTimeout"}},
    {50000002, 50000002, GameTimeout},
    {50000003, 50000003, LoginRefused},
    {50000004, 50000004, {"遊戲伺服器驗證失敗", "Error/Login/GameServerAuthenticationFailed"}},
    {62010002, 62020005, {"測試登入伺服器驗證失敗"}},
    {80000001, 80000001, {"伺服器發生未知錯誤，請稍候再連線", "Error/Loading/GameServerFull"}},
};

}  // namespace

const LoginWording* FindLoginWording(int32_t code) {
    const auto range = std::ranges::find_if(
        Ranges, [code](const auto& candidate) { return candidate.First <= code && code <= candidate.Last; });
    // The table is static, so the pointer stays valid. 31000005 finds words, 31000006 none.
    return range == std::end(Ranges) ? nullptr : &range->Words;
}

}  // namespace Tavro::Gameplay::Core::LoginSystem
