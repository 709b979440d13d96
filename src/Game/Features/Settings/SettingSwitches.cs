/*
 * Keeps three things in step for each switch: the running game, the values in
 * GameSettings.Settings and the saved copy. The sound switches set their manager and the setting
 * in one assignment and then save. The power saver has no manager: ApplyFrameRate derives the
 * frame rate from the setting.
 */
using AudioSystem;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the switches do that the settings and the battle's menu have in common. Each acts at once and is remembered.</summary>
public static class SettingSwitches
{
    private const int FullFrameRate = 60;
    private const int SavingFrameRate = 30;

    public static void SetMusic(bool isOn)
    {
        ApplicationFacade.GetManager<GlobalMusicManager>().MusicEnabled = GameSettings.Settings.MusicEnabled = isOn;
        GameSettings.Save();
    }

    public static void SetSfx(bool isOn)
    {
        ApplicationFacade.GetManager<AudioManager>().SfxEnabled = GameSettings.Settings.SfxEnabled = isOn;
        GameSettings.Save();
        // Raised last, so listeners already find the manager and the setting changed.
        var audio = ApplicationFacade.GetEventBus<AudioEventBus>();
        (isOn ? audio.SfxEnabled : audio.SfxDisabled).Invoke();
    }

    /// <param name="toggle">Goes off again when the player doesn't confirm.</param>
    public static void SetPowerSaver(bool isOn, Toggle toggle)
    {
        // Asked only on the way from off to on. The popup holds nothing up: the saver is on and
        // saved while the question is still open, and a refusal goes back through the toggle.
        if (isOn && !GameSettings.Settings.PowerSaverEnabled)
        {
            ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ConfirmationPopupHandler>(out var popup);
            (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = ("global_options_powersaver_title", "global_options_powersaver_message");
            (popup.Illustration, popup.ButtonLocalizationKey, popup.ShowClose) = ("icons/saver", "global_ok", true);
            popup.Question.Otherwise(() => toggle.IsOn = false);
        }

        GameSettings.Settings.PowerSaverEnabled = isOn;
        ApplyFrameRate();
        GameSettings.Save();
    }

    /// <summary>
    /// Reads the stored setting, so that has to be written first.
    /// </summary>
    public static void ApplyFrameRate() => Stage.Current.TargetFrameRate = GameSettings.Settings.PowerSaverEnabled ? SavingFrameRate : FullFrameRate;
}
