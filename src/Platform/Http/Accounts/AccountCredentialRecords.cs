namespace OmbrelNet.WebServices;

public sealed class AccountCredentialsBody
{
    public string Uuid { get; set; } = "";
}

/// <summary>The ways in which the account can be entered, by provider.</summary>
public sealed class AccountCredentialsResponse
{
    public AccountCredentialSocial? Social { get; set; }

    public AccountCredentialGameCenter? GameCenter { get; set; }

    public AccountCredentialGooglePlay? GPlay { get; set; }

    public AccountCredentialApple? SignInApple { get; set; }

    public AccountCredentialVisitor? Visitor { get; set; }
}

public sealed class AccountCredentialSocial
{
    public string? Id { get; set; }

    public string? FirstName { get; set; }

    public string? LastName { get; set; }

    public string? Email { get; set; }
}

public sealed class AccountCredentialGameCenter
{
    public string? Id { get; set; }
}

public sealed class AccountCredentialGooglePlay
{
    public string? Id { get; set; }
}

public sealed class AccountCredentialApple
{
    public string? Id { get; set; }

    public string? RefreshToken { get; set; }
}

public sealed class AccountCredentialVisitor
{
    public string? Name { get; set; }

    public string? SecretKey { get; set; }
}
