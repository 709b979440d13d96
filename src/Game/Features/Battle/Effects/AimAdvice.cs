using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Tells a player whose move hit nobody and was good for nothing else how gems fly, as soon as it is over, and one who aims at a leader who is hidden that others catch his gems. Each
/// once a battle and in a few battles at most, and not while autoplay aims. Why pale gems hardly hurt is told once for all.
/// </summary>
internal sealed class AimAdvice(BattleManager battle)
{
    public const string HowGemsFly = "battle_float_aim";
    public const string OthersInTheWay = "battle_float_in_the_way";
    public const string PaleGems = "battle_float_pale_gems";

    /// <summary>How gems fly in a few words, written on the dark columns themselves.</summary>
    public const string DarkColumns = "battle_float_dark";

    private const int BattlesThatTell = 3;
    private const int TimesToTellOfDarkness = 2;

    /// <summary>Who was charged and what lay on the board when the battle rested last.</summary>
    private HashSet<object> _charged = [];
    private HashSet<object> _marks = [];

    private bool _hasHit;
    private bool _hasMissed;
    private bool _isGiven;
    private bool _hasToldOfOthers;

    /// <summary>The words and the sentence begin alike, and are the same news to the player.</summary>
    public static bool KnowsDarkColumns => BattleRemarks.CountTold(DarkColumns) + BattleRemarks.CountTold(HowGemsFly) >= TimesToTellOfDarkness;

    /// <summary>During the first lessons nobody is hidden behind others for long, and there is enough to read.</summary>
    private static bool MayNotKnowRows =>
        !ApplicationFacade.GetModel<ExplorationModelV2>().HasReachedRegion(2) && !ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();

    public void NoteHit(TileProjectileData shot)
    {
        _hasHit = true;
        if (!_hasToldOfOthers && !battle.AutoPlayEnabled && IsMeantForHiddenLeader(shot) && MayNotKnowRows)
        {
            _hasToldOfOthers = true;
            Tell(OthersInTheWay);
        }

        if (shot is { Targets: [_, ..] } && battle.BattleSystem.AreGemsWeak((TileColor)shot.SpawnTile.TypeIndex) && !battle.AutoPlayEnabled && !ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial())
        {
            BattleRemarks.SayOnce(battle, PaleGems);
        }
    }

    public void NoteMiss() => _hasMissed |= !battle.AutoPlayEnabled;

    /// <summary>What falls after a match may still hit somebody, so nothing is lost before the battle rests.</summary>
    public void Conclude()
    {
        var isLost = !HasGained() && _hasMissed && !_hasHit;
        _hasHit = _hasMissed = false;
        if (isLost && !_isGiven && !KnowsDarkColumns && !battle.AutoPlayEnabled && !ApplicationFacade.GetModel<TutorialsModel>().IsInTutorialView())
        {
            _isGiven = true;
            Tell(HowGemsFly);
        }
    }

    /// <summary>Whoever matches gems at the side for an ability, or because of a keg on them, knows very well where they fly.</summary>
    private bool HasGained()
    {
        using var effects = battle.AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
        var (charged, marks) = (_charged, _marks);
        _charged = [.. battle.BattleSystem.ActivePlayerDragons.Where(static dragon => dragon.Spirit >= dragon.SpiritMax)];
        _marks = [.. effects];
        return !_charged.IsSubsetOf(charged) || !marks.IsSubsetOf(_marks);
    }

    private void Tell(string key) => BattleRemarks.SayOnce(battle, key, BattlesThatTell);

    /// <summary>Its colour is the one that the leader above it fears, but somebody else is hit.</summary>
    private bool IsMeantForHiddenLeader(TileProjectileData shot) =>
        shot is { Targets: [_, ..] targets, Attackers: [var attacker, ..], TauntTarget: null }
        && battle.BattleSystem.ActiveEnemyDragons.Exists(enemy => enemy.Type.IsBossCharacter() && enemy.IsOver(shot.SpawnTile.Coordinates.x)
            && !targets.Contains(enemy) && attacker.IsStrongAgainstDragon(enemy) && !Array.Exists(targets, attacker.IsStrongAgainstDragon));
}
