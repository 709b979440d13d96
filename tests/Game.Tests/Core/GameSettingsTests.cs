/*
 * Checks that game settings are kept per account and that a change is announced on the analytics
 * event bus. A login here is two steps: the account number is updated, then the settings are
 * loaded for it. TestGame supplies the services both steps rely on.
 */
using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Core;

public sealed class GameSettingsTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Each_account_has_its_settings_and_a_change_is_reported_once()
    {
        _game.Start();
        var reports = 0;
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().SettingsChanged.Connect(() => reports++);

        LogIn(1234);
        GameSettings.Settings.MusicEnabled = false;
        GameSettings.Save();
        LogIn(5);
        Assert.True(GameSettings.Settings.MusicEnabled);

        LogIn(1234);
        Assert.False(GameSettings.Settings.MusicEnabled);
        Assert.Equal(3, reports);

        LogIn(1234);
        // Logging in to the same account again changes nothing, so no further report may come.
        Assert.Equal(3, reports);
        Assert.True(File.Exists(Path.Combine(Device.PersistentDataPath, "GameSettings.1234.json")));

        // The next start is as quiet as this player wants it, before anybody is logged in.
        GameSettings.Settings.MusicEnabled = true;
        // The value set just before was not saved, so Recall has to bring back the stored false
        // without being given an account.
        GameSettings.Recall();
        Assert.False(GameSettings.Settings.MusicEnabled);
    }

    private static void LogIn(long account)
    {
        // The account must be set before Load, which picks the file by its number, such as
        // GameSettings.1234.json.
        ApplicationFacade.GetService<IAccountInformationUpdater>()!.Update(account);
        GameSettings.Load();
    }
}
