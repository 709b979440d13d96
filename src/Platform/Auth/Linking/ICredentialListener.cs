namespace OmbrelNet.Authentication;

/// <summary>Lets the player decide. The answer comes later, through the argument.</summary>
public interface ICredentialListener
{
    void OnConflict(ConflictArgs args);

    void OnCollision(CollisionArgs args);
}

public enum ConflictResolution
{
    Invalid = 0,

    /// <summary>Keep the account of this device, and free the credential for it.</summary>
    LocalAccount = 1,

    /// <summary>Keep the other account, and move the credentials of this device to it.</summary>
    RemoteAccount = 2,

    /// <summary>Play on with the other account; this one stays as it is.</summary>
    SwitchAccount = 3,
    Cancel = 4,
}

public enum CollisionResolution
{
    Invalid = 0,

    /// <summary>Play on with the account of the credential.</summary>
    SwitchAccount = 1,

    /// <summary>Sign out of the provider.</summary>
    Logout = 2,
}

/// <summary>The credential belongs to another account.</summary>
public sealed record ConflictArgs(LoginService Service, long OtherAccountId, IReadOnlyList<ConflictResolution> AvailableResolutions)
{
    public void Resolve(ConflictResolution resolution) => Service.AddCredentialTask.SelectedConflictResolution = resolution;
}

/// <summary>The account has another credential of the same provider.</summary>
public sealed record CollisionArgs(LoginService Service)
{
    public void Resolve(CollisionResolution resolution) => Service.AddCredentialTask.SelectedCollisionResolution = resolution;
}
