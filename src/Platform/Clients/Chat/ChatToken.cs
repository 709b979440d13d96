using System.Collections;
using Ombrel.Tasks;
using OmbrelNet.Framework;

namespace OmbrelNet.Chat;

/// <summary>A routine that fills in a token of one channel, or an error.</summary>
public delegate IEnumerator ChatTokenFetchFunction(TaskResult<ChatToken> result);

/// <summary>The right to use one channel for some time.</summary>
/// <param name="AccessKey">Names the channel on the wire.</param>
public readonly record struct ChatToken(string Id, string AccessKey, bool CanWrite, DateTimeOffset Expiry)
{
    public bool IsEmpty => string.IsNullOrEmpty(Id);

    public TimeSpan ExpiresIn(INetworkTime networkTime) => Expiry - networkTime.GetCurrentOrDefault();

    public bool IsExpired(INetworkTime networkTime) => ExpiresIn(networkTime) <= TimeSpan.Zero;

    public bool Equals(ChatToken other) => StringComparer.InvariantCultureIgnoreCase.Equals(AccessKey, other.AccessKey);

    public override int GetHashCode() => StringComparer.InvariantCultureIgnoreCase.GetHashCode(AccessKey ?? "");

    /// <summary>Without the key, which is a secret.</summary>
    public override string ToString() => Id;
}

/// <summary>One joined channel.</summary>
public sealed class ChatChannelSession(INetworkTime networkTime, ChatTokenFetchFunction refreshToken)
{
    public ChatTokenFetchFunction RefreshToken => refreshToken;

    public ChatToken Token
    {
        get;
        set => field = value.IsExpired(networkTime) ? throw new ArgumentException("New tokens must be valid.", nameof(value)) : value;
    }

    public bool IsActive => !Token.IsEmpty && !Token.IsExpired(networkTime);
}
