namespace Kelvar;

/// <summary>The ways to log in, as the login screen offers them.</summary>
public enum LoginType
{
    Visitor = 0,
    Facebook = 1,
    GooglePlay = 2,
    GameCenter = 3,
    SignInWithApple = 4,
}
