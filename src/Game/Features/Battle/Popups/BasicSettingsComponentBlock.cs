using Kelvar.Engine;

namespace Kelvar;

/// <summary>The switches that a player may want in the middle of a battle.</summary>
public sealed partial class BasicSettingsComponentBlock : ComponentBlockBase
{
    [Authored] private Toggle _musicToggle;
    [Authored] private Toggle _sfxToggle;
    [Authored] private Toggle _powerSaver;

    /// <summary>Off while the switches are set to the settings.</summary>
    private bool _isListening;

    public void ShowSettings()
    {
        var settings = GameSettings.Settings;
        _musicToggle.IsOn = settings.MusicEnabled;
        _sfxToggle.IsOn = settings.SfxEnabled;
        _powerSaver.IsOn = settings.PowerSaverEnabled;
        _isListening = true;
        Show();
    }

    public void OnMusic(bool isOn) => IfListening(() => SettingSwitches.SetMusic(isOn));

    public void OnSfx(bool isOn) => IfListening(() => SettingSwitches.SetSfx(isOn));

    public void OnPowerSaver(bool isOn) => IfListening(() => SettingSwitches.SetPowerSaver(isOn, _powerSaver));

    public override void ResetState() => _isListening = false;

    private void IfListening(Action change)
    {
        if (_isListening)
        {
            change();
        }
    }
}
