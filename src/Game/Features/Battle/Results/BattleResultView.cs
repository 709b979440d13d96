using System.Collections;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>Lays the screen over the battle that tells how it has ended.</summary>
public sealed partial class BattleResultView : Component
{
    /// <summary>Seconds in which the background sounds take over from the music.</summary>
    private const float AmbienceFade = 3;

    /// <summary>Seconds for which a victory waits for what the last enemy has left.</summary>
    private const float LootPatience = 3;

    private readonly BusConnections _connections = new();
    private readonly Dictionary<ResultScreen, ResultScreen> _screens = [];

    [Authored] private ResultScreen _victoryTemplate;
    [Authored] private ResultScreen _defeatTemplate;
    [Authored] private ResultScreen _alphaDefeatTemplate;
    [Authored] private ResultScreen _worldAlphaTemplate;
    [Authored] private ResultScreen _arenaEndTemplate;
    [Authored] private AudioBundledRef _victorySfx;
    [Authored] private AudioBundledRef _failureSfx;
    [Authored] private AudioEvent _ambience;

    private ResultScreen? _shown;

    public bool IsDisplayed => _shown != null;

    public void Initialize(Battle4EventBus eventBus, BattleSceneView field, GridView board, BattleLootDrops loot)
    {
        _connections.Connect(eventBus.GameOverSequenceReady, victory => StartRoutine(DisplayResultScreen(victory, field, board, loot)));
        _connections.Connect(eventBus.ContinuePurchased, OnContinue);
    }

    public void Deinitialize()
    {
        _connections.Dispose();
        _screens.Clear();
        _shown = null;
    }

    /// <summary>The cheers are not to wait for their drawings.</summary>
    public void PrepareVictory() => Sprites.Prepare(GetResultTemplate(victory: true).GameObject);

    public void OnBackOut() => _shown?.OnBackOut();

    /// <summary>The last enemy is seen to fall before, and what he leaves to reach the bag.</summary>
    private IEnumerator DisplayResultScreen(bool victory, BattleSceneView field, GridView board, BattleLootDrops loot)
    {
        if (victory)
        {
            yield return board.PlaySalute();
        }

        // A prize that gets lost on its way holds no result up.
        for (var patience = LootPatience; field.IsAnyoneFalling || (loot.IsAnythingFlying && patience > 0); patience -= FrameTime.DeltaTime)
        {
            yield return null;
        }

        // Somebody may have looked into the bag meanwhile.
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        var template = GetResultTemplate(victory);
        ApplicationFacade.GetEventBus<AudioEventBus>().StopMusic.Invoke();
        ApplicationFacade.GetManager<GlobalMusicManager>().PlayAmbience(_ambience, AmbienceFade);
        ApplicationFacade.GetManager<AudioManager>().PlayAudioEventOneOff((victory ? _victorySfx : _failureSfx).LoadSync());
        if (!_screens.TryGetValue(template, out _shown))
        {
            _shown = _screens[template] = template.Instantiate(Transform);
        }

        _shown.ShowPlace(field.GetComponentInChildren<BattleLandscape>(includeInactive: true)?.Art, field.IsLake);
        _shown.GameObject.Active = true;
    }

    private ResultScreen GetResultTemplate(bool victory) => ApplicationFacade.GetModel<BattleModel>().SetupInfo.Type switch
    {
        BattleType.WorldAlpha => _worldAlphaTemplate,
        BattleType.PvP => _arenaEndTemplate,
        _ when victory => _victoryTemplate,
        BattleType.Alpha => _alphaDefeatTemplate,
        _ => _defeatTemplate,
    };

    private void OnContinue()
    {
        _shown?.GameObject.Active = false;
        _shown = null;
        ApplicationFacade.GetEventBus<AudioEventBus>().PlayMusic.Invoke();
    }
}
