namespace Kelvar;

/// <summary>Who has logged in.</summary>
public sealed record LoginResponse(string UserId, bool IsNewUser);
