using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows how long an offer lasts.</summary>
public interface IHasTimer
{
    void SetTimerText(string text);
}

/// <summary>Keeps the timers of offers going.</summary>
public static class OfferTimerUtil
{
    public static TimeSpan? GetOfferRemainingTime(IBannerableOffer featured) => ApplicationFacade.GetModel<PlayerModel>().GetRemainingTime(featured);

    /// <returns>False for an offer that is over or has no end.</returns>
    public static bool UpdateOfferTimer(IBannerableOffer featuredOffer, IHasTimer timerOwner)
    {
        if (GetOfferRemainingTime(featuredOffer) is not { TotalMilliseconds: > 0 and var left })
        {
            return false;
        }

        timerOwner.SetTimerText(TimeModel.GetFormattedMillisecondsTime((long)left));
        return true;
    }
}
