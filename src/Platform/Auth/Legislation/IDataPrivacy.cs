using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

/// <summary>Keeps the engine from reporting on children, and on players who have said that they don't want it.</summary>
public interface IDataPrivacy
{
    void SetUnderageOptOutStatus(bool isUnderage);

    /// <summary>Opens the page on which the player can say so.</summary>
    void OpenEngineAnalyticsPrivacyUrl();
}

/// <summary>For programs without the engine, where nothing reports on anybody.</summary>
[Service(typeof(IDataPrivacy))]
[Filter(typeof(Condition.NotEnginePlayer))]
public sealed class DummyDataPrivacy : IDataPrivacy
{
    public void SetUnderageOptOutStatus(bool isUnderage)
    {
    }

    public void OpenEngineAnalyticsPrivacyUrl()
    {
    }
}
