using Kelvar.Data.OnlineOptions;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Decides when the player is asked whether he may be tracked, keeps his answers, and reports the milestones of his account.</summary>
public sealed class IdfaManager : IManager
{
    /// <summary>The setting that holds the token of each milestone, with commas between them.</summary>
    private const string SkanEventTokens = "SkanEventTokens";
    private const int MilestoneCount = 6;

    private readonly IdfaModel _idfaModel = ApplicationFacade.GetModel<IdfaModel>();

    /// <summary>The game's own question, which comes before that of the system.</summary>
    internal static SystemPromptTrackingData PrePrompt =>
        Account.SystemPromptTrackingStorage?.Ios14IDFAPrePromptData ?? SystemPromptTrackingData.CreateDefaultData();

    internal static bool IsReturningUser => UserWasCreatedBeforeIDFAOnlineOption(Account);

    private static AccountModel Account => ApplicationFacade.GetModel<AccountModel>();

    public static bool UserWasCreatedBeforeIDFAOnlineOption(AccountModel accountModel) => accountModel.SystemPromptTrackingStorage?.ReturningUser == true;

    /// <summary>Empty for a milestone that doesn't exist.</summary>
    public static string GetAdjustEventId(int position) =>
        ApplicationFacade.GetService<IConfiguration>()!.GetString(SkanEventTokens, "").Split(',').Take(MilestoneCount).ElementAtOrDefault(position) ?? "";

    /// <summary>Reports every milestone whose flag has changed. The flags are one character each.</summary>
    public static void TriggerAdjustEvents(string? oldFlags, string? newFlags)
    {
        if (newFlags?.Length != MilestoneCount)
        {
            return;
        }

        var before = (oldFlags ?? "").PadRight(MilestoneCount, '0');
        foreach (var position in Enumerable.Range(0, MilestoneCount).Where(position => before[position] != newFlags[position]))
        {
            ApplicationFacade.GetResource<AttributionClient>().TrackEvent(GetAdjustEventId(position));
        }
    }

    public bool ShouldIDFAPrepromptTrigger(bool ignoreCooldown) =>
        AvailabilityConfig.IsFeatureAvailable(Feature.IDFA)
        && CoppaGdprUtil.GetUserCanBeShownContent()
        && !ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive()
        && (ignoreCooldown || PrePrompt.CooldownOver())
        && (!IsReturningUser || PrePrompt.AutopromptCount < 1);

    public bool ShouldIDFAPrepromptTriggerForVideo() => _idfaModel.IsIos14OrLater && !IsReturningUser && PrePrompt.AutopromptCount == 1;

    /// <summary>The way to the system's settings is for a player who has refused the system's question, which is never put here.</summary>
    public bool ShouldShowDeeplinkButton() => UserAlreadyTriggeredNativePopup();

    public bool UserAlreadyTriggeredNativePopup() => false;

    /// <param name="callback">Without one, the account takes over what the server has stored.</param>
    public void RegisterAnswer(SystemPromptFlow flow, SystemSettingStatus status, Action<SystemPromptTrackingResponse>? callback = null) =>
        ApplicationFacade.GetManager<IBackend>()
            .UpdateSystemTrackingStorage(SystemPromptTrackingRequest.CreateSetSettingRequest(flow, status, incrementPromptCount: true))
            .AddFulfilled(callback ?? (answer => Account.UpdateSystemPromptData(answer.Data)));

    public void Update()
    {
    }

    public void Dispose()
    {
    }
}
