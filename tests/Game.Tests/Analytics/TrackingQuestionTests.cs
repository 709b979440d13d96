/*
 * Starts the tracking question four times in one session and checks after each start how often the
 * callback has run and which answer the server keeps. The counter runs on through the whole test,
 * so each expected number builds on the one before.
 */
using Kelvar.Data.OnlineOptions;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Analytics;

public sealed class TrackingQuestionTests
{
    [Fact]
    public void It_is_put_only_where_the_system_has_one_and_each_answer_is_kept_once()
    {
        using var tourist = new Tourist("beginner");
        tourist.Arrive();
        tourist.Change(player => player.Game.SystemPromptTrackingDatas!.ReturningUser = false);
        AvailabilityConfig.Config!.FeatureAvailability!.Clear();
        // Leaves room for the two questions that are put below.
        OrvaneConfig.LoadedConfig!.GeneralConfig!.MaxIdfaPrepromptCount = 2;
        var continued = 0;

        Start();
        Assert.Equal(1, continued);

        ApplicationFacade.GetModel<IdfaModel>().IsIos14OrLater = true;
        Start();
        var question = tourist.WaitForPopup<PrePromptIdfaPopupHandler>();
        Assert.Contains("Not now", tourist.Read());
        question.OnRespond(userAccepts: false);
        // The second answer contradicts the first and must change nothing: one more callback, one
        // question counted, still Denied.
        question.OnRespond(userAccepts: true);
        tourist.Settle();
        Assert.Equal((2, 1, SystemSettingStatus.Denied), (continued, Kept().AutopromptCount, Kept().EnumCurrentStatus));

        // Within the cooldown no question comes, and the callback runs at once.
        Start();
        Assert.Equal(3, continued);

        Start(ignoreCooldown: true);
        tourist.WaitForPopup<PrePromptIdfaPopupHandler>();
        Assert.DoesNotContain("Not now", tourist.Read());
        tourist.Tap("button");
        tourist.Settle();
        Assert.Equal((3, 2, SystemSettingStatus.Authorized), (continued, Kept().AutopromptCount, Kept().EnumCurrentStatus));
        // After a yes the callback waits until the game is resumed. The second resume must not run
        // it again, so 3 becomes 4 and not 5.
        RuntimeHook.OnApplicationPaused!.Invoke(true);
        RuntimeHook.OnApplicationPaused.Invoke(false);
        RuntimeHook.OnApplicationPaused.Invoke(false);
        Assert.Equal(4, continued);

        void Start(bool ignoreCooldown = false) => new PrePromptIdfaPopupHandler().StartIDFAFlowWithCallback(() => continued++, forceTrigger: false, ignoreCooldown);

        SystemPromptTrackingData Kept() => tourist.World.Accounts.Find(1)!.Player!.Game.SystemPromptTrackingDatas!.Ios14IDFAPrePromptData!;
    }
}
