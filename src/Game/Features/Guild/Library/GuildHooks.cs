using Kelvar;
using Kelvar.Engine;
using OmbrelNet.WebServices;

namespace Social;

/// <summary>The game's screens and popups about guilds.</summary>
public interface IGuildNavigation
{
    bool IsGuildUnlocked();

    /// <summary>Whether the player has yet to see the lock open.</summary>
    bool IsInGuildFtue();

    bool IsGuildInMaintenance();

    bool IsGuildViewVisible();

    /// <summary>Whether a founder may choose between open and closed.</summary>
    bool CanToggleGuildType();

    GuildType GetDefaultGuildType();

    /// <param name="unlockView">Whether the gate opens before the player's eyes.</param>
    void ShowLockedView(bool unlockView, bool inMaintenance);

    void ShowGuildBrowserView(Func<GuildBrowserBindings, GuildBrowserParameters> callback);

    void ShowGuildedView(Func<PrivateGuildProfileBindings, PrivateGuildProfileParameters> callback);

    void ShowPublicGuildProfileView(Func<PublicGuildProfileBindings, PublicGuildProfileParameters> callback);

    /// <param name="onFailed">The screen could not be loaded.</param>
    void ShowEditGuildView(Func<EditGuildBindings, EditGuildParameters> callback, Action onFailed);

    void PreloadEditGuildView();

    void HideEditGuildView();

    void ShowChangeGuildIconView(Func<ChangeGuildIconBindings, ChangeGuildIconParameters> callback);

    void ShowFindGuildView(Func<FindGuildBindings, FindGuildParameters> callback);

    void ShowRequestJoinGuildView(Func<RequestJoinGuildBindings, RequestJoinGuildParameters> callback);

    void ShowReportGuildView(Func<ReportGuildBindings, ReportGuildParameters> callback);

    void ShowInviteMemberView(Func<InviteMemberBindings, InviteMemberParameters> callback);

    void ShowCreateConfirmation(Func<GuildCreationConfirmationBindings, GuildCreationConfirmationParameters> callback);

    void ShowRequestJoinGuildSuccessView();

    /// <summary>For who has gone away when he was asked for one.</summary>
    void TellThatNameIsNeeded();

    /// <summary>Waits after a start until the player has arrived.</summary>
    void ShowAdmission();

    Question ShowKickConfirmationView();

    Question ShowPromoteConfirmationView();

    void ShowError(GuildErrorType errorType);
}

/// <summary>The emblems that guilds choose among.</summary>
public interface IGuildIcon
{
    /// <summary>Doesn't call back for a number that has no emblem.</summary>
    void GetGuildIcon(long iconId, Action<Sprite> callback);

    List<long> GetAvailableGuildIcons();
}

/// <summary>What a new guild costs.</summary>
public interface IGuildPurchase
{
    int GetCreateGuildCost();

    /// <summary>Calls back once the player has the price, or has got it.</summary>
    void OnCreateGuildUpsellRequired(Action onAgreePayment);

    /// <summary>The guild has been founded.</summary>
    void OnPaidCreateGuild();
}

/// <summary>The game's knowledge of what guilds store.</summary>
public interface IGuildCommand
{
    void OnGuildOnlineStorageContentReceived(List<GuildOnlineCollectionData> collections);

    /// <summary>The keys of the storages that hold scores.</summary>
    List<string> GetGuildOnlineStorageScoreKey();
}
