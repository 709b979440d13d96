namespace OmbrelNet.Framework;

/// <summary>The server ends the session.</summary>
[SfcServerEvent("c.ak")]
public sealed class KickResponse : SfcServerEvent;

/// <summary>The account has logged in on another device.</summary>
[SfcServerEvent("c.ab")]
public sealed class BumpResponse : SfcServerEvent;

/// <summary>The session was taken over through an external sign-in provider.</summary>
[SfcServerEvent("c.af")]
public sealed class ThirdPartyBumpResponse : SfcServerEvent;
