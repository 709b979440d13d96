using System.Numerics;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>
/// The signs of what is at work on a dragon. Those that have no room are told of when the dragon is held, and so is for how many moves each lasts:
/// whoever sees a pile of signs reads none, and many small numbers would hide the one that matters, which tells when an enemy strikes.
/// </summary>
public sealed partial class BattleEffectIconsContainer : Component
{
    /// <summary>With those that it waits until its sign has come down.</summary>
    public const float SecondsOfWord = 4.4f;

    private const float SecondsUntilRead = 1.8f;

    /// <summary>There are many signs, and nobody remembers one that he has seen named once.</summary>
    private const int BattlesThatName = 3;
    private const string NamedIn = "Named in battle ";
    private const float Haste = 24;

    [Authored] private BattleEffectIcon[] _icons;

    /// <summary>Takes the taps on the icons that are shown. It grows away from the first.</summary>
    [Authored] private RectTransform? _touch;

    /// <summary>Says what a sign means in the first battles in which the player sees it.</summary>
    [Authored] private AnimationPlayer _word;
    [Authored] private Label _wordText;

    private readonly BusConnections _connections = new();
    private readonly List<DragonBehaviourLogic> _behaviours = [];

    /// <summary>Those whose arrival has been decided and not yet shown. Their end may be shown first, and then calls it off.</summary>
    private readonly List<DragonBehaviourLogic> _announced = [];
    private readonly List<DragonBehaviourLogic> _calledOff = [];
    private BattleDragon _dragon = null!;

    /// <summary>Which sign is the first, and for how many more moves it lasts.</summary>
    private (DragonBehaviourType Type, int Moves) _first = (DragonBehaviourType.Invalid, 0);
    private Vector2? _placeOfWord;
    private string _newestWord = "";
    private List<DragonBehaviourType> _shown = [];

    public event Action? Changed;

    public IReadOnlyList<DragonBehaviourType> Types { get; private set; } = [];

    public IEnumerable<RectTransform> Signs => _icons.Select(static icon => icon.Transform);

    /// <summary>The sign that the player most needs to know.</summary>
    public DragonBehaviourType Main { get; private set; } = DragonBehaviourType.Invalid;

    /// <summary>As far as it has been shown: the battle may have decided already that the lock opens after this turn.</summary>
    public bool IsLocked => Types.Contains(DragonBehaviourType.Lockdown);

    /// <summary>How much the player needs to know what the main sign means: most when it keeps him from something, and not at all when he knows.</summary>
    public int WeightOfNews => NewWord is null ? 0 : IsLocked ? 3 : Main.IsNegative() == _dragon.Model.IsPlayer ? 2 : 1;

    private string? NewWord => FindWord() is { Length: > 0 } word && BattleRemarks.CountTold(word) < BattlesThatName
        && EnginePreferences.GetInt(NamedIn + word) != HeavyBlows.NumberOfBattle ? word : null;

    /// <summary>What is at work on a dragon according to the battle.</summary>
    public static IEnumerable<DragonBehaviourLogic> FindLasting(BattleDragonModel model) =>
        model.ActiveEffects.Where(effect => !effect.Model.Expired && !model.Exhausted)
            .SelectMany(static effect => effect.GetBehaviours(filterLocked: true))
            .OfType<DragonBehaviourLogic>()
            .Where(static behaviour => behaviour.HasIcon);

    public void Initialize(BattleDragon dragon)
    {
        _dragon = dragon;
        _connections.Connect(dragon.EventBus.PrepareEffectAdded, _announced.Add);
        _connections.Connect(dragon.EventBus.EffectAdded, EffectAdded);
        _connections.Connect(dragon.EventBus.EffectRemoved, (_, behaviour) => EffectRemoved(behaviour));
        _connections.Connect(dragon.EventBus.Exhausted, _ => Clear());
        Refresh();
    }

    public void UpdateFromModel()
    {
        var lasting = FindLasting(_dragon.Model).ToList();
        _announced.Clear();
        _calledOff.Clear();
        _behaviours.RemoveAll(behaviour => !lasting.Contains(behaviour));
        _behaviours.AddRange([.. lasting.Except(_behaviours)]);
        Refresh();
    }

    /// <summary>Where the last word stands, in stage units.</summary>
    public Rect Words => new(StageSpace.ToStage(_word.Transform.Position) - (SizeOfWord / 2), SizeOfWord);

    private Vector2 SizeOfWord => new Vector2(_wordText.PreferredWidth + 40, 60) * _word.Transform.LocalScale.X;

    /// <summary>Says what the main sign means, unless the player knows, and whom it means: what an enemy loses would else be taken for a loss of the player.</summary>
    /// <param name="isOfAll">Whether all beside it wear that sign, too. Over one of them, the words would seem to be his alone.</param>
    public void Introduce(bool isOfAll = false)
    {
        if (NewWord is { } word)
        {
            _newestWord = word;
            BattleRemarks.NoteTold(word);
            EnginePreferences.Set(NamedIn + word, HeavyBlows.NumberOfBattle);
            _wordText.Text = FindOwner(isOfAll) is { } owner ? Numbers.Fill(LocalizationManager.GetLocalizedValue(owner), Write(word)) : Write(word);
            PlaceWord(isOfAll);
            _word.Speed = 1;
            _word.Play();
        }
    }

    private string? FindOwner(bool isOfAll) => (_dragon.Model.IsPlayer, isOfAll) switch
    {
        (true, true) => "battle_sign_of_all",
        (true, false) => null,
        (false, true) => "battle_sign_of_all_enemies",
        (false, false) => "battle_sign_of_enemy",
    };

    /// <summary>Something weightier is said there, or the sign has gone. What nobody can have read yet comes again, though not for ever.</summary>
    public void Hush()
    {
        if (_word.Speed < Haste && _word.NormalizedTime * SecondsOfWord < SecondsUntilRead && BattleRemarks.TakeBack(_newestWord, BattleRemarks.CountTold(_newestWord) - 1))
        {
            EnginePreferences.Set(NamedIn + _newestWord, 0);
        }

        _word.Speed = Haste;
    }

    /// <summary>A sign that has been renewed pops up once more.</summary>
    public void NoticeRenewal()
    {
        var moves = _behaviours.Where(behaviour => behaviour.Model.LogicType == _first.Type)
            .Select(static behaviour => behaviour.ParentEffect.Model is { IsInfinite: false } effect ? effect.NbTicksRemaining : 0)
            .DefaultIfEmpty().Max();
        if (moves > _first.Moves && _first.Moves > 0)
        {
            PointOut();
        }

        _first.Moves = moves;
    }

    public void PointOut() => _icons[0].PopUp();

    public void Clear()
    {
        _behaviours.Clear();
        Refresh();
    }

    protected override void OnFrame()
    {
        // A card may become ready while they are read.
        if (_word.IsPlaying && _dragon.Model.IsPlayer)
        {
            PlaceWord(isOfAll: false);
        }
    }

    protected override void OnDestroyed() => _connections.Dispose();

    /// <summary>Some signs count against one colour only. It is named: beside the sign of an effect, the picture of a gem would be taken for another effect.</summary>
    private string Write(string word)
    {
        var text = LocalizationManager.GetLocalizedValue(word);
        return Main.IsClassRelevant() ? Numbers.Fill(text, LocalizationUtils.GetColorNameOfRivals(Main.GetTargetedClass())) : text;
    }

    /// <summary>Enemies that are dazed do nothing, while the player's dragons are only easier to hit.</summary>
    private string? FindWord() => Main switch
    {
        DragonBehaviourType.Invalid => null,
        DragonBehaviourType.Stun when _dragon.Model.IsPlayer => "battle_sign_dazed_ally",
        _ => AssetDatabase.GetBattleEffectIcon(Main)?.Word,
    };

    /// <summary>It is longer than the card or the plate that it belongs to, and an enemy has others beside it.</summary>
    private void PlaceWord(bool isOfAll)
    {
        const float heightOfBoard = 166;
        const float ceiling = 790;
        const float rim = 32;

        // What is true of all enemies may stand anywhere among them.
        var (aside, widthOfWay) = isOfAll ? (StageSpace.Size.X / 2, ClearSight.WidthOfWay / 4) : (156, ClearSight.WidthOfWay);
        var transform = _word.Transform;
        _placeOfWord ??= transform.AnchoredPosition;
        transform.AnchoredPosition = _placeOfWord.Value;
        if (_dragon.Model.IsPlayer)
        {
            // Ready cards rise towards the gems. Without them there is room for larger words, which leave the gems in sight.
            var (scale, depth) = _dragon.Model.Battle.BattleSystem.AllPlayerDragons.Exists(static dragon => dragon.AbilityAnimationReady) ? (0.9f, 11) : (1.1f, 24);
            transform.LocalScale = new Vector3(scale);
            transform.AnchoredPosition -= new Vector2(0, depth);
        }

        var reach = ((StageSpace.Size.X - SizeOfWord.X) / 2) - rim;
        var place = Words;
        place = place with { Min = place.Min with { X = Math.Clamp(place.Center.X, -reach, reach) - (place.Width / 2) } };

        // Between the lowest gems and the signs of the cards there is room for this one line, and none to go out of the way.
        transform.Position = StageSpace.ToWorld((_dragon.Model.IsPlayer ? place : new ClearSight().FindPlace(place, heightOfBoard, ceiling, aside, widthOfWay)).Center);
    }

    private void EffectAdded(DragonBehaviourLogic behaviour)
    {
        _announced.Remove(behaviour);
        if (!_calledOff.Remove(behaviour) && !_dragon.IsDown && behaviour.HasIcon && !_behaviours.Contains(behaviour))
        {
            var before = _shown;
            _behaviours.Add(behaviour);
            Refresh();
            for (var i = 0; i < _shown.Count; i++)
            {
                if (!before.Contains(_shown[i]))
                {
                    _icons[i].Arrive();
                }
            }
        }
    }

    private void EffectRemoved(DragonBehaviourLogic behaviour)
    {
        if (_behaviours.Remove(behaviour))
        {
            Refresh();
        }
        else if (_announced.Contains(behaviour))
        {
            _calledOff.Add(behaviour);
        }
    }

    private void Refresh()
    {
        Types = [.. _behaviours.Select(static behaviour => behaviour.Model.LogicType).Distinct()];
        var shown = _shown = [.. SortByImportance().Take(_icons.Length)];
        for (var i = 0; i < _icons.Length; i++)
        {
            _icons[i].GameObject.Active = i < shown.Count;
            if (i < shown.Count)
            {
                _icons[i].SetupFromBehaviour(shown[i], !_dragon.Model.IsPlayer);
            }
        }

        if (_first.Type != shown.FirstOrDefault(DragonBehaviourType.Invalid))
        {
            _first = (shown.FirstOrDefault(DragonBehaviourType.Invalid), 0);
            NoticeRenewal();
        }

        _touch?.GameObject.Active = shown.Count > 0;
        if (_touch is not null && shown.Count > 0)
        {
            var (first, last) = (_icons[0].Transform, _icons[shown.Count - 1].Transform);
            var width = ((first.Size.X + last.Size.X) / 2) + Math.Abs(last.AnchoredPosition.X - first.AnchoredPosition.X);
            _touch.Size = _touch.Size with { X = width };
        }

        Main = IsLocked ? DragonBehaviourType.Lockdown : shown.FirstOrDefault(DragonBehaviourType.Invalid);
        if (_word.IsPlaying && FindWord() != _newestWord)
        {
            Hush();
        }

        Changed?.Invoke();
    }

    /// <summary>
    /// What is against the player comes first, and what the next move hardly depends on can wait. Of the others, that which ends first keeps its place: it would
    /// seem to be over if a newer one took that.
    /// </summary>
    private IEnumerable<DragonBehaviourType> SortByImportance() => _behaviours
        .Where(behaviour => HasSign(behaviour) && !behaviour.Model.LogicType.IsSuspendedBy(Types))
        .OrderBy(behaviour => behaviour.Model.LogicType.IsNegative() != _dragon.Model.IsPlayer)
        .ThenBy(static behaviour => CanWait(behaviour.Model.LogicType))
        .ThenBy(static behaviour => behaviour.ParentEffect.Model.IsInfinite ? int.MaxValue : behaviour.ParentEffect.Model.NbTicksRemaining)
        .Select(static behaviour => behaviour.Model.LogicType)
        .Distinct();

    private static bool CanWait(DragonBehaviourType type) =>
        type.IsClassRelevant() || type is DragonBehaviourType.Immunity or DragonBehaviourType.CriticalDown or DragonBehaviourType.CriticalUp;

    /// <summary>A blocked ability has its lock. Great dragons are always immune, which says nothing about this moment.</summary>
    private static bool HasSign(DragonBehaviourLogic behaviour) => behaviour.Model.LogicType switch
    {
        DragonBehaviourType.Lockdown => false,
        DragonBehaviourType.Immunity => !behaviour.ParentEffect.Model.IsInfinite,
        _ => true,
    };
}
