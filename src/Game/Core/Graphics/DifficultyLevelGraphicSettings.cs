using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Switches a scene between day, dusk and night when the map or the battle says which it is.</summary>
public sealed partial class DifficultyLevelGraphicSettings : Component
{
    [Authored] private DifficultyGraphicSettings _easyGraphicSettings = new();
    [Authored] private DifficultyGraphicSettings _mediumGraphicSettings = new();
    [Authored] private DifficultyGraphicSettings _hardGraphicSettings = new();

    /// <summary>Lies over the scene and shows the colour grading of the look.</summary>
    [Authored] private Picture? _colorGradingSheet;

    /// <summary>What the light of the look falls on.</summary>
    [Authored] private CanvasGroup? _land;

    [Authored] private FogController? _fogController;

    private readonly BusConnections _connections = new();

    public void SetDifficultyGraphicSettings(DifficultyGraphicSetting setting)
    {
        DifficultyGraphicSettings[] looks = [_easyGraphicSettings, _mediumGraphicSettings, _hardGraphicSettings];
        var chosen = looks[(int)setting];
        foreach (var look in looks)
        {
            look.Container?.Active = look.Container == chosen.Container;
        }

        SetColorGrading(chosen.ColorGrading, chosen.Light);
        _fogController?.FogColor = chosen.FogColor;
    }

    /// <summary>Listens from its first moment: a scene is told its look in the frame in which it is loaded.</summary>
    protected override void OnCreated()
    {
        var events = ApplicationFacade.GetEventBus<ExplorationEventBus>();
        _connections.Connect(events.SetDifficultyGraphicSettings, SetDifficultyGraphicSettings);
        _connections.Connect(events.ResetDifficultyGraphicSettings, () => SetColorGrading(null, null));
    }

    protected override void OnDestroyed() => _connections.Dispose();

    private void SetColorGrading(Sprite? grading, Color? light)
    {
        _land?.Light = light;
        _colorGradingSheet?.Art = grading;
        _colorGradingSheet?.GameObject.Active = grading != null;
    }

    /// <summary>One time of day.</summary>
    public sealed partial class DifficultyGraphicSettings
    {
        /// <summary>What is only seen at that time.</summary>
        [Authored]
        public GameObject? Container { get; set; }

        /// <summary>A half-clear drawing that tints the scene.</summary>
        [Authored]
        public Sprite? ColorGrading { get; set; }

        /// <summary>Multiplies the colours of the land, whose outlines stay dark that way.</summary>
        [Authored]
        public Color? Light { get; set; }

        [Authored]
        public Color FogColor { get; set; } = Color.White;
    }
}
