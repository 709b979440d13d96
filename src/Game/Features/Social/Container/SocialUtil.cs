using Kelvar;
using Kelvar.Engine;
using OmbrelNet.Authentication;
using Zodireru.Mvc;

namespace Social;

/// <summary>Small things that all social features need.</summary>
public static class SocialUtil
{
    /// <summary>Whether the player may write, and read what others have written: neither law about children applies.</summary>
    public static bool AreAgeGatesOff => SocialManager.Services.IsServiceDisabled<Coppa>() && SocialManager.Services.IsServiceDisabled<Gdpr>();

    /// <summary>The network's time in Unix milliseconds.</summary>
    public static long Now => SocialManager.Services.GetCurrentNetworkDateTime().ToUnixTimeMilliseconds();

    public static bool IsFacebookLinked =>
        SocialManager.Services.IsFacebookConnected() && SocialManager.Services.GetLoginCredentials<Facebook>() == CredentialState.Connected;

    public static void RebuildLayout(GameObject root) => root.Transform.RebuildLayout();

    /// <summary>What a text takes of a change where there is no room for all of it. What stood behind the new letters is not pushed out by them.</summary>
    public static string FitChange(string before, string typed, int longest)
    {
        var surplus = typed.Length - longest;
        if (surplus <= 0)
        {
            return typed;
        }

        var behind = before.Reverse().Zip(typed.Reverse()).TakeWhile(static pair => pair.First == pair.Second).Count();
        return typed.Remove(longest - Math.Min(behind, longest), surplus);
    }

    /// <summary>Both ends belong to the range.</summary>
    public static bool ValidateOnlineOptionCompare(int value, int min, int max) => min <= value && value <= max;

    /// <summary>When something that is seen now may come again; -1 for never.</summary>
    public static long GetNextDisplayTimestamp(RepeatSettings settings)
    {
        var now = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        return settings.Context switch
        {
            RepeatContext.Never => -1,
            RepeatContext.Day => now + (settings.Frequency * TimeSpan.MillisecondsPerDay),
            RepeatContext.Week => now + (settings.Frequency * 7 * TimeSpan.MillisecondsPerDay),
            _ => now,
        };
    }
}
