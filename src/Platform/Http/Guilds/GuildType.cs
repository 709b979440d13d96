namespace OmbrelNet.WebServices;

/// <summary>Whether everybody may join a guild.</summary>
public enum GuildType
{
    Open = 0,
    Closed = 1,
}
