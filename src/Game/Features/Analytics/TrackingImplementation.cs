using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Lets the social layer say things about the player in the game's reports.</summary>
public sealed class TrackingImplementation : ITrackingImplementation
{
    public void SetUserProperty(string userProperty, string value) => ApplicationFacade.GetModel<AnalyticsModel>().Amplitude.SetUserProperty(userProperty, value);
}
