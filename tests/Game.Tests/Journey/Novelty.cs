using Kelvar.Battle;
using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Journeys;

/// <summary>The calendar of what a player meets for the first time, so that quiet stretches of the game show.</summary>
internal sealed class Novelty
{
    private const int MinutesOfFirstHour = 60;

    private readonly HashSet<(string Kind, string Name)> _known = [];
    private readonly List<string> _today = [];
    private readonly List<int> _minutes = [0];
    private BattleManager? _seen;

    /// <summary>How long the player waited for something new in the first hour, at worst.</summary>
    public int LongestWait => _minutes.Append(MinutesOfFirstHour).Where(static minute => minute <= MinutesOfFirstHour).Order().ToList() is var minutes
        ? minutes.Zip(minutes.Skip(1), static (from, to) => to - from).Max()
        : 0;

    /// <summary>Of all that was played.</summary>
    public int Minute { get; set; }

    /// <summary>Notices places, dragons, letters, talk and tricks on the board.</summary>
    public void LookAround(string chapter)
    {
        Meet("place", chapter);
        foreach (var kind in Robot.Player.Dragons.AllDragons.Where(static dragon => dragon.Data!.Species.CanBeTrained()).Select(static dragon => dragon.Id!).Distinct().ToList())
        {
            Meet("friend", kind);
        }

        foreach (var letter in SocialManager.Instance.GetModel<MailboxModel>().Mails.ToList())
        {
            Meet("letter", letter.Title);
        }

        if (Robot.View is DialogueView && ApplicationFacade.GetModel<ExplorationModelV2>().CurrentDialogueData?.DialogueParts is [{ } first, ..])
        {
            Meet("story", first.TextKey!);
        }

        if (ApplicationFacade.TryGetManager<BattleManager>(out var battle) && battle != _seen && battle.Model.GetAllWaveDatas() is { Count: > 0 } waves)
        {
            _seen = battle;
            LookAt(waves.SelectMany(static wave => wave.Dragons));
            if (battle.Model.Data.RawData?.TeamRestrictionId is { Length: > 0 } rule)
            {
                Meet("rule", rule);
            }
        }
    }

    public void Meet(string kind, string name)
    {
        if (_known.Add((kind, name)))
        {
            _today.Add($"{Minute}' {kind} {name}");
            _minutes.Add(Minute);
        }
    }

    /// <summary>What was new since the last time.</summary>
    public string EndDay()
    {
        var news = _today.Count == 0 ? "nothing" : string.Join(", ", _today);
        _today.Clear();
        return news;
    }

    private void LookAt(IEnumerable<BattleDragonData> enemies)
    {
        foreach (var enemy in enemies)
        {
            Meet("stranger", enemy.DragonId);
            if (enemy.HasAbility && enemy.Data.GetAbility()?.Effects?.Exists(static effect => effect.TargetType == AbilityContextType.Board) == true)
            {
                Meet("trick", enemy.Data.Ability!);
            }
        }
    }
}
