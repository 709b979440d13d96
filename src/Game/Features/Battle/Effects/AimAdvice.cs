using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Tells a player whose moves keep hitting nobody how gems fly, and one who aims at a leader who is hidden that others catch his gems. Each once a
/// battle and in two battles at most, and not while autoplay aims.
/// </summary>
internal sealed class AimAdvice(BattleManager battle)
{
    public const string HowGemsFly = "battle_float_aim";
    public const string OthersInTheWay = "battle_float_in_the_way";

    private const int LostMoves = 2;
    private const int BattlesThatTell = 2;

    private readonly HashSet<int> _lostTurns = [];
    private bool _isGiven;
    private bool _hasToldOfOthers;

    /// <summary>During the first lessons nobody is hidden behind others for long, and there is enough to read.</summary>
    private static bool MayNotKnowRows =>
        !ApplicationFacade.GetModel<ExplorationModelV2>().HasReachedRegion(2) && !ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();

    public void NoteHit(TileProjectileData shot)
    {
        _lostTurns.Clear();
        if (!_hasToldOfOthers && !battle.AutoPlayEnabled && IsMeantForHiddenLeader(shot) && MayNotKnowRows)
        {
            _hasToldOfOthers = true;
            Tell(OthersInTheWay);
        }
    }

    public void NoteMiss()
    {
        if (_isGiven || battle.AutoPlayEnabled)
        {
            return;
        }

        _lostTurns.Add(battle.BattleSystem.CurrentTurn);
        if (_lostTurns.Count == LostMoves)
        {
            _isGiven = true;
            Tell(HowGemsFly);
        }
    }

    private void Tell(string key) => BattleRemarks.SayOnce(battle, key, BattlesThatTell);

    /// <summary>Its colour is the one that the leader above it fears, but somebody else is hit.</summary>
    private bool IsMeantForHiddenLeader(TileProjectileData shot) =>
        shot is { Targets: [_, ..] targets, Attackers: [var attacker, ..], TauntTarget: null }
        && battle.BattleSystem.ActiveEnemyDragons.Exists(enemy => enemy.Type.IsBossCharacter() && enemy.IsOver(shot.SpawnTile.Coordinates.x)
            && !targets.Contains(enemy) && attacker.IsStrongAgainstDragon(enemy) && !Array.Exists(targets, attacker.IsStrongAgainstDragon));
}
