using AudioSystem;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Plays the music of a battle. It begins with that of the landscape; when the board asks for music, a great dragon and the last
/// battle of a chapter get their own.
/// </summary>
public sealed partial class BattleMusicPlayer : RegionalMusicPlayer
{
    private bool _isAlpha;
    private bool _isSubBoss;

    [Authored]
    public List<AudioBundledRef> RegionAlphaMusic { get; set; } = [];

    [Authored]
    public List<AudioBundledRef> RegionBossMusic { get; set; } = [];

    /// <summary>A piece that is not at hand leaves the landscape's.</summary>
    protected override AudioEvent GetTrack(int environment) =>
        (_isAlpha ? RegionAlphaMusic : _isSubBoss ? RegionBossMusic : []).ElementAtOrDefault(environment)?.LoadSync() ?? base.GetTrack(environment);

    protected override void OnCreated()
    {
        base.OnCreated();
        var exploration = ApplicationFacade.GetModel<ExplorationModelV2>();
        _isAlpha = ApplicationFacade.TryGetModel<BattleModel>(out var battle) && battle.SetupInfo.Type.IsAlpha();

        // In the arena and on quests it doesn't matter where on the map the player stands.
        _isSubBoss = battle?.SetupInfo.Type == BattleType.Exploration
            && exploration.ExplorationState is { } state && state.CurrentNodeIndex + 1 == exploration.GetCurrentChapterData()?.Nodes?.Count;
    }
}
