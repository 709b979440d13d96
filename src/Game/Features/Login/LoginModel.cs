using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How the game stands to its server.</summary>
public sealed class LoginModel : IModel
{
    private bool _isConnected;
    private bool _isDoingPostLogin;

    /// <summary>The version of the online options that the server told when the session began.</summary>
    public int OnlineOptionsVersion { get; set; }

    public bool IsCheater { get; set; }

    /// <summary>Whether the server has other databases or online options than those that are loaded.</summary>
    public bool DatabaseRequireUpdate { get; set; }

    /// <summary>Whether the game knows of the session that is there, set up or not.</summary>
    public bool HasSession => _isConnected;

    /// <summary>Whether a session is there and set up.</summary>
    public bool IsConnected() => _isConnected && !_isDoingPostLogin;

    public void SetConnected(bool doingPostLogin)
    {
        _isConnected = true;
        _isDoingPostLogin = doingPostLogin;
    }

    public void SetDisconnected()
    {
        _isConnected = false;
        _isDoingPostLogin = false;
    }

    public void OnPostLoginDone() => _isDoingPostLogin = false;

    public void Clear()
    {
    }
}
