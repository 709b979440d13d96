/*
 * Lists the verdicts on a login with their one-letter wire codes; BaseLoginResponse.FindError
 * turns refusals into exceptions.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

public enum LoginResult
{
    [WireName("S")]
    Success = 0,

    [WireName("V")]
    InvalidVersion = 1,

    [WireName("P")]
    ProtocolError = 2,

    [WireName("C")]
    CredentialError = 3,

    [WireName("G")]
    GameKeyError = 4,

    [WireName("B")]
    Banned = 5,

    [WireName("M")]
    Merged = 6,
}
