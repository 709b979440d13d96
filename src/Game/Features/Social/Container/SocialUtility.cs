using OmbrelNet.WebServices;

namespace Social;

/// <summary>About texts that moderators look at.</summary>
public static class SocialUtility
{
    /// <summary>Whether nothing has been said against the text so far.</summary>
    public static bool IsValidated(AliasPendingStatus state) => state is AliasPendingStatus.Validated or AliasPendingStatus.Pending;
}
