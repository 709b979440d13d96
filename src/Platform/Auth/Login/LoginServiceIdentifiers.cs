namespace OmbrelNet.Authentication;

/// <summary>The names under which the login services are remembered.</summary>
public static class LoginServiceIdentifiers
{
    public const string Visitor = "Visitor";
    public const string Facebook = "Facebook";
    public const string GameCenter = "GameCenter";
    public const string Google = "Google";
    public const string Apple = "Apple";
}
