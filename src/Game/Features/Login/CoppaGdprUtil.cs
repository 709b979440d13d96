using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the laws about the player's age mean for the rest of the game.</summary>
public static class CoppaGdprUtil
{
    private static Coppa Coppa => ApplicationFacade.GetService<Coppa>()!;

    private static Gdpr Gdpr => ApplicationFacade.GetService<Gdpr>()!;

    public static bool GetIsCoppa() => Coppa.CurrentState == LegislationState.Underage;

    public static bool GetIsGdpr() => Gdpr.CurrentState == LegislationState.Underage;

    public static bool GetIsGdprOrCoppa() => GetIsGdpr() || GetIsCoppa();

    public static bool GetCoppaDisabled() => Coppa.IsDisabled;

    public static bool GetGdprDisabled() => Gdpr.IsDisabled;

    public static bool GetCoppaAndGdprDisabled() => GetCoppaDisabled() && GetGdprDisabled();

    /// <summary>Whether he may see what other players write.</summary>
    public static bool GetUserCanBeShownContent() => !GetIsGdprOrCoppa();

    /// <summary>The law that still waits for the player's age.</summary>
    public static Legislation FindOpenQuestion() =>
        Coppa is { CurrentState: LegislationState.Unknown, IsInLegislationCountry: true } ? Coppa : Gdpr;
}
