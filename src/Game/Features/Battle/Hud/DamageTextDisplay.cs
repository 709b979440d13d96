using System.Collections;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The numbers and words that rise from dragons.</summary>
public sealed partial class DamageTextDisplay : Component
{
    private const DamageType Heal = DamageType.Invalid;

    private const float WordsWidth = 230;

    /// <summary>How far the sign at the upper corner of a number reaches beyond it. Beside it, it would lie on the number of the next card.</summary>
    private const float SignWidth = 44;

    /// <summary>That a number has room for: it may still be counted up.</summary>
    private const int FewestDigits = 3;

    /// <summary>How long a number stands in the way of others.</summary>
    private const float SecondsInTheWay = 0.75f;

    /// <summary>How old a number of an enemy may be that goes on growing. It begins to fade then.</summary>
    private const float SecondsToGrow = 0.65f;

    /// <summary>How old a number may be that takes up another for which there is no room. It can still be read then.</summary>
    private const float SecondsToJoin = 0.45f;

    /// <summary>A number that goes on growing appears anew from here, at its largest.</summary>
    private const float SecondsToAppear = 0.08f;

    /// <summary>How far a number rises, times its scale.</summary>
    private const float Way = 90;

    /// <summary>How much of a burst's rim on either side would hide the number beside it.</summary>
    private const float SolidRim = 30;

    /// <summary>How much of the height of a line or a burst is more than air or the tips of rays.</summary>
    private const float ShareOfInk = 0.7f;

    /// <summary>How much lower numbers begin on a card than on an enemy: the gems right above it are what the player looks at next.</summary>
    private const float DepthOnCards = 60;

    /// <summary>Of many enemies, each has less room for his numbers.</summary>
    private const float ShareInCrowd = 0.8f;

    private static readonly Vector2 DigitSize = new(57, 84);

    /// <summary>Between two numbers over the cards, where there is room. Tilted as they are, they would nearly touch without it.</summary>
    private const float Gap = 28;

    /// <summary>Between two numbers over the enemies.</summary>
    private const float SideGap = 22;

    /// <summary>How wide the sign between thousands is beside a digit.</summary>
    private const float ShareOfComma = 0.45f;

    /// <summary>Of an enemy's bars and the turns beside them.</summary>
    private static readonly Vector2 PlateSize = new(230, 44);

    /// <summary>How much wider than its number a burst is, and how high.</summary>
    private static readonly Vector2 BurstRim = new(110, 170);
    private static readonly Vector2 CaptionSize = new(450, 92);

    /// <summary>How far a caption rises when it appears.</summary>
    private static readonly Vector2 CaptionRise = new(0, 50);
    private static readonly Vector2 WarningSize = new(480, 76);

    [Authored] private BattleVoices _voices;
    [Authored] private AnimatedEffectView _numberTemplate;
    [Authored] private AnimatedEffectView _messageTemplate;

    /// <summary>Stays longer than other words, because there is something to decide.</summary>
    [Authored] private AnimatedEffectView _warningTemplate;

    /// <summary>Names an ability over the dragon that casts it.</summary>
    [Authored] private AnimatedEffectView _captionTemplate;

    /// <summary>The first is also that of the types that have none.</summary>
    [Authored] private List<Look> _looks = [];

    /// <summary>For blows that the player's own dragons take, which must not look like a gain.</summary>
    [Authored] private string _styleOfLosses = "damage";

    /// <summary>Places for a number, from the middle of the dragon. The first are the best.</summary>
    [Authored] private Vector2[] _scatter;

    /// <summary>How far from the middle of the stage a text may begin. A number with a sign beside it needs more room.</summary>
    [Authored] private Vector2 _reach;
    [Authored] private float _messageDistance = 62;

    /// <summary>Where the bar with the waves begins, into which no number rises.</summary>
    [Authored] private float _heightOfBar = 874;

    [Authored] private float _heightOfDarkness = 420;

    /// <summary>Up to where a warning may begin: above it, the battle speaks in whole sentences.</summary>
    [Authored] private float _heightOfWarnings = 755;

    /// <summary>Where the gems begin. What enemies lose is never written on them.</summary>
    [Authored] private float _heightOfBoard = 166;

    /// <summary>How much lower a number begins on a dragon that stands in front of another, so that it doesn't rise into that one's face.</summary>
    [Authored] private float _depthBeforeOthers = 130;

    [Authored] private BattleComboView _comboView;

    /// <summary>The lower left corner of the place in the sky where the combo is counted, while that is on the right. No number rises into it.</summary>
    [Authored] private Vector2 _combo = new(262, 650);

    /// <summary>Hits of one kind that land on a dragon within this time are counted up in one number, which can still be read then.</summary>
    [Authored] private float _volleySeconds = 0.32f;

    /// <summary>In which the shots of special gems land that have just gone off.</summary>
    [Authored] private float _blastSeconds = 0.7f;

    /// <summary>How much larger the total of such a blast is written than an ordinary number.</summary>
    [Authored] private float _blastScale = 1.3f;

    /// <summary>The numbers that are still in the way of others.</summary>
    private readonly List<Volley> _volleys = [];

    /// <summary>The last number of each enemy that has been struck.</summary>
    private readonly Dictionary<BattleDragon, Volley> _lastBlows = [];
    private double _saysMissingAgainAt;
    private double _saysMissAgainAt;
    private double _saysLossAgainAt;
    private double _blastsUntil;
    private bool _hasWarned;

    private EffectPools Pool => field ??= new EffectPools(Transform);

    private Action<Component> Return => field ??= Pool.Return;

    /// <summary>The bus goes with its dragon, and the connection with it.</summary>
    public void ConnectEvents(BattleDragon dragon)
    {
        dragon.EventBus.DisplayDamage.Connect((damage, position) => DisplayDamage(dragon, damage, position));
        dragon.EventBus.DisplayHeal.Connect((amount, position) => StartRoutine(DisplayHeal(dragon, amount, position)));
        if (dragon.IsLeader && dragon.Model is { IsPlayer: false, Ability.StrikesAll: true })
        {
            dragon.EventBus.TurnCountdownChanged.Connect((_, _) => WarnOfBlow(dragon));
        }

        dragon.EventBus.DamageReceived.Connect((damage, _) =>
        {
            if (damage.Lethal)
            {
                _voices.Hush(dragon);
            }
        });
        dragon.EventBus.EffectLost.Connect((type, reason) =>
        {
            // Where another has taken its place, that is seen there.
            if (reason != EffectLoss.Replaced)
            {
                StartRoutine(TellLoss(dragon, type, GetReason(reason)));
            }
        });
        dragon.EventBus.Exhausted.Connect(_ => MakeRoomForLoot(dragon));
        if (dragon.Model.IsPlayer)
        {
            dragon.EventBus.SpiritChanged.Connect(difference => DisplayLossOfCharge(dragon, difference));
        }
    }

    /// <summary>Names what a dragon casts.</summary>
    public void DisplayCaption(string text, BattleDragon caster)
    {
        const float seconds = 1.6f;
        const float fading = 1.45f;
        if (!_voices.MaySpeak(BattleVoices.Matter.Deed))
        {
            return;
        }

        var top = StageSpace.ToStage(caster.HeadPosition) + CaptionRise;
        var place = FindPlace(new Rect(top - new Vector2(CaptionSize.X / 2, 0), CaptionSize), caster, _reach.Y + CaptionRise.Y + (CaptionSize.Y / 2));
        var caption = Display(_captionTemplate, text, place.Center - CaptionRise);
        _voices.Speak(caster, BattleVoices.Matter.Deed, place, seconds, () => caption.PlayAgain(fading));
    }

    /// <summary>An enemy begins to use his ability. What the player's hits have done, and could be read by now, leaves him the stage.</summary>
    public void ClearStage()
    {
        const float secondsToRead = 0.35f;
        _comboView.MakeRoom();
        Hurry(static volley => !volley.Dragon.Model.IsPlayer && volley.Age > secondsToRead);
    }

    /// <summary>Whether there was room to say what dark columns mean, above them. Nothing there moves, so the words have to wait for the player's eye.</summary>
    public bool ExplainDarkness(Vector3 position) =>
        Say(null, AimAdvice.DarkColumns, BattleVoices.Matter.Meaning, StageSpace.ToStage(position) with { Y = _heightOfDarkness }, pace: 0.45f);

    /// <summary>What a burst around an enemy means, or a mere ring. The first come before any lesson about colours.</summary>
    public void ExplainHalo(BattleDragon enemy, TileColor color, string key) => SayUntilRemembered(enemy, key, color: color);

    /// <summary>
    /// Special gems, or a match of five, have sent up shots, or an ability strikes. They are one blow: each enemy loses one great number, not a handful of small ones.
    /// </summary>
    public void AddUpBlast() => _blastsUntil = FrameTime.GameTime + _blastSeconds;

    /// <summary>Whoever holds a gem that would hit such an enemy can still let it be. Abilities help only against one that strikes back.</summary>
    /// <returns>Whether it will be said.</returns>
    public bool DisplayCounterBlow(BattleDragon enemy) =>
        Say(enemy, enemy.Signs.Contains(DragonBehaviourType.Retaliation) ? "battle_sign_throws_back" : "battle_sign_hits_back", BattleVoices.Matter.Answer);

    protected override void OnStart() => Pool.Prepare(_numberTemplate, 15);

    private static bool IsBlow(DamageType type) => type is DamageType.Basic or DamageType.Weak or DamageType.Strong or DamageType.Critical;

    private static string GetGem(DragonClass color) => FontUtil.GetFontIconString(FontUtil.GetFontIconFromClass(color));

    private static string? GetSpecialMessage(DamageType type) => type switch
    {
        DamageType.Critical => "battle_float_critical",
        DamageType.DragonMissing => "battle_float_dragon_missing",
        _ => null,
    };

    private static string GetReason(EffectLoss loss) => loss switch
    {
        EffectLoss.Cancelled => "battle_loss_cancelled",
        EffectLoss.Cleansed => "battle_loss_cleansed",
        EffectLoss.Purged => "battle_loss_purged",
        EffectLoss.Stolen => "battle_loss_stolen",
        EffectLoss.HelperFallen => "battle_loss_helper",
        _ => "battle_loss_refused",
    };

    /// <summary>Of several dragons that lose something it is said once, as soon as the name of the ability that did it has been read.</summary>
    private IEnumerator TellLoss(BattleDragon dragon, DragonBehaviourType sign, string key)
    {
        const float secondsOfOthers = 2.5f;
        if (!IsNews(ref _saysLossAgainAt, secondsBetween: 3))
        {
            yield break;
        }

        var end = FrameTime.GameTime + secondsOfOthers;
        while (!_voices.MaySpeak(BattleVoices.Matter.Reason) && FrameTime.GameTime < end)
        {
            yield return null;
        }

        Say(dragon, key, BattleVoices.Matter.Reason, sign: sign);
    }

    /// <summary>The badge beside an enemy says that he uses his ability next. That a leader will strike everybody is worth a word, once in a battle.</summary>
    private void WarnOfBlow(BattleDragon leader)
    {
        if (!_hasWarned && leader.Model.ForeseeTurn() is { Moves: 1, IsAbility: true } && leader.Model.Ability.WouldStrikeAll())
        {
            _hasWarned = Say(leader, "battle_float_strikes_all", BattleVoices.Matter.Danger);
        }
    }

    /// <param name="place">The middle of the words, or else over the speaker's head.</param>
    /// <param name="sign">Of what is spoken of, if the speaker wears it no longer.</param>
    /// <returns>Whether it will be said.</returns>
    private bool Say(BattleDragon? speaker, string key, BattleVoices.Matter matter, Vector2? place = null, DragonBehaviourType? sign = null, TileColor? color = null, float pace = 1)
    {
        if (speaker is { Model.Exhausted: true } || !_voices.MaySpeak(matter))
        {
            return false;
        }

        var middle = place ?? (StageSpace.ToStage(speaker!.HeadPosition) + new Vector2(0, WarningSize.Y / 2));
        var text = LocalizationManager.GetLocalizedValue(key);
        if (color is { } spoken)
        {
            text = Numbers.Fill(text, GetGem(BattleUtil.ElementToClassReference[spoken]), speaker is null ? "" : GetGem(speaker.Model.Class));
        }

        StartRoutine(SayWhenClear(speaker, text, matter, FindPlace(new Rect(middle - (WarningSize / 2), WarningSize), speaker, _heightOfWarnings + (WarningSize.Y / 2)), sign, pace));
        return true;
    }

    /// <summary>Blows that have just landed are soon gone, and neither they nor the words could be read on each other.</summary>
    private IEnumerator SayWhenClear(BattleDragon? speaker, string text, BattleVoices.Matter matter, Rect place, DragonBehaviourType? sign, float pace)
    {
        const float seconds = 1.9f;
        const float fading = 1.6f;
        AnimatedEffectView? words = null;
        var isHushed = false;
        var wait = _volleys.Where(volley => RisesInto([place], GetRoom(volley.Place, volley.Sum, volley.Type, volley.Scale), volley.Scale))
            .Select(static volley => SecondsInTheWay - (float)volley.Age).Append(0).Max();
        _voices.Speak(speaker, matter, place, wait + (seconds / pace), () =>
        {
            isHushed = true;
            words?.Speed = 1;
            words?.PlayAgain(fading);
        });
        if (wait > 0)
        {
            yield return new WaitForSeconds(wait);
        }

        if (!isHushed)
        {
            words = Display(_warningTemplate, text, place.Center);
            words.Speed = pace;
            words.Transform.SetAsFirstSibling();
            words.Sign!.GameObject.Active = sign is not null;
            if (sign is { } type)
            {
                words.Sign.SetupFromBehaviour(type, isOnEnemy: speaker is { Model.IsPlayer: false });
            }
        }
    }

    private void SayUntilRemembered(BattleDragon speaker, string key, DragonBehaviourType? sign = null, TileColor? color = null)
    {
        const int timesToRemember = 3;
        if (BattleRemarks.CountTold(key) < timesToRemember && Say(speaker, key, BattleVoices.Matter.Meaning, sign: sign, color: color))
        {
            BattleRemarks.NoteTold(key);
        }
    }

    /// <summary>Enemies keep their faces and plates in sight, whoever of them is spoken of.</summary>
    private Rect FindPlace(Rect best, BattleDragon? speaker, float ceiling)
    {
        const float aside = 260;
        var reach = ((StageSpace.Size.X - best.Width) / 2) - ClearSight.Margin;
        best = best with { Min = new Vector2(Math.Clamp(best.Center.X, -reach, reach) - (best.Width / 2), Math.Min(best.Min.Y, ceiling - best.Height)) };
        if (speaker is { Model.IsPlayer: true })
        {
            return best;
        }

        var sight = new ClearSight();
        _volleys.FindAll(static volley => volley.Age < SecondsInTheWay).ForEach(volley => sight.KeepFree(GetWay(GetRoom(volley.Place, volley.Sum, volley.Type, volley.Scale), volley.Scale)));
        return sight.FindPlace(best, _heightOfBoard, ceiling, aside);
    }

    /// <summary>What a fallen enemy drops rises where the number of the last blow does.</summary>
    private void MakeRoomForLoot(BattleDragon fallen)
    {
        _voices.Hush(fallen);
        if (!fallen.Model.IsPlayer)
        {
            Hurry(volley => volley.Dragon == fallen);
        }
    }

    private void Hurry(Predicate<Volley> match)
    {
        const float haste = 2.2f;
        _volleys.FindAll(volley => volley.Age < SecondsInTheWay && match(volley)).ForEach(static volley => volley.View.Speed = haste);
    }

    /// <summary>
    /// A card that has just begun to glow may go dark again before the player's next move. When a battle goes on after a defeat, both sides start afresh,
    /// and nobody has drained anybody.
    /// </summary>
    private void DisplayLossOfCharge(BattleDragon dragon, int difference)
    {
        if (difference < 0 && !dragon.IsDown && dragon.Model.Battle.Commands is not [.., BattleCommand.Continue])
        {
            StartRoutine(TellLoss(dragon, DragonBehaviourType.SpiritDownOverTime, "battle_float_drained"));
        }
    }

    private void DisplayDamage(BattleDragon dragon, DamageEvent damage, Vector3 position)
    {
        var volley = DisplayNumber(dragon, damage.Damage, damage.Type, position, FindReason(damage, dragon), dragon.Model.IsPlayer ? damage.Attacker : null, isOfGems: damage.Origin == DamageOrigin.Basic);
        if (volley is { HasMessage: false } and ({ IsSum: false } or { HasSpace: true }) && volley.Type == damage.Type && damage.TriggerSpecialDamageMessage && GetSpecialMessage(damage.Type) is { } key
            && (damage.Type != DamageType.Critical || !IsInCrowd(dragon))
            && HasRoom(volley, volley.Scale)
            && (damage.Type != DamageType.DragonMissing || IsNews(ref _saysMissingAgainAt, secondsBetween: 5)))
        {
            DisplayBelow(volley, key);
        }

        // A number may as well be what the shield has gained.
        if (damage.Type == DamageType.Shield)
        {
            SayUntilRemembered(dragon, "battle_float_blocked", sign: DragonBehaviourType.Endurance);
        }
    }

    /// <summary>After the blows that land at the same time: nobody reads both at once.</summary>
    private IEnumerator DisplayHeal(BattleDragon dragon, int amount, Vector3 position)
    {
        const float secondsForBlows = 0.3f;
        yield return null;
        if (_volleys.Where(static volley => volley.Type != Heal).Select(static volley => secondsForBlows - (float)volley.Age).Append(0).Max() is > 0 and var wait)
        {
            yield return new WaitForSeconds(wait);
        }

        if (dragon is { IsAlive: true, IsDown: false })
        {
            DisplayNumber(dragon, amount, Heal, position);
        }
    }

    private void DisplayBelow(Volley volley, string key)
    {
        volley.WordsStart = FrameTime.GameTime;
        volley.Message = Display(_messageTemplate, LocalizationManager.GetLocalizedValue(key), KeepOnStage(volley.Place - new Vector2(0, GetMessageDistance(volley.Scale)), _reach.X, _reach.Y));
    }

    /// <summary>
    /// A colour that nobody in the team has strikes weakly at every enemy, and a dazzled dragon misses many. It is said once, or the words would bury the
    /// numbers.
    /// </summary>
    private static bool IsNews(ref double saysAgainAt, float secondsBetween)
    {
        var isNews = FrameTime.GameTime >= saysAgainAt;
        saysAgainAt = isNews ? FrameTime.GameTime + secondsBetween : saysAgainAt;
        return isNews;
    }

    /// <summary>
    /// The sign of what has made a blow strong, has caught it or has let it miss, as the card or plate still shows it: it may end with this very turn.
    /// </summary>
    private static DragonBehaviourType? FindReason(DamageEvent damage, BattleDragon target)
    {
        var signs = (damage.Attacker?.DragonInstance as BattleDragon)?.Signs ?? [];
        return damage.Type switch
        {
            DamageType.Shield => DragonBehaviourType.Endurance,
            DamageType.Missed => signs.Contains(DragonBehaviourType.AccuracyDown) ? DragonBehaviourType.AccuracyDown
                : target.Signs.Contains(DragonBehaviourType.Invisibility) ? DragonBehaviourType.Invisibility
                : null,
            _ => signs.Any(sign => sign.IsAttackUp() && (!sign.IsClassRelevant() || sign.GetTargetedClass() == target.Model.Class)) ? DragonBehaviourType.AttackUp : null,
        };
    }

    /// <param name="striker">
    /// Gems that hit an enemy are one blow, and so is what comes back from them. An enemy that strikes does so for himself, and has a number of his own.
    /// </param>
    /// <param name="isOfGems">Whoever strikes back after a move has no part in what that has done.</param>
    private Volley DisplayNumber(
        BattleDragon dragon, int amount, DamageType type, Vector3 position, DragonBehaviourType? reason = null, BattleDragonModel? striker = null, bool isOfGems = false)
    {
        _volleys.RemoveAll(static old => old.IsOutOfTheWay);
        var isBlast = FrameTime.GameTime < _blastsUntil && !dragon.Model.IsPlayer && (IsBlow(type) || type == DamageType.DragonMissing);
        var open = FindOpen(dragon, _volleySeconds, open => open.Striker == striker && (CountsUp(open.Type, type) || (!dragon.Model.IsPlayer && IsSameBlow(open, type))))
            ?? (dragon.Model.IsPlayer ? null : FindOpen(dragon, SecondsToGrow, open => open.Age > _volleySeconds && (open.IsBlast || open.IsSum || !isBlast) && GoesOn(open.Type, type) && CanAppearAnew(open, amount)));
        var volley = open ?? (isOfGems ? GoOn(dragon, amount, type, position, isBlast, hasSign: reason is not null) : null)
            ?? Begin(dragon, amount, isBlast ? DamageType.Basic : type, StageSpace.ToStage(position), isBlast, hasSign: reason is not null);
        if (IsBlow(volley.Type) && !dragon.Model.IsPlayer)
        {
            _lastBlows[dragon] = volley;
        }

        if (open is not null && !dragon.Model.IsPlayer)
        {
            Grow(open, type, isBlast);
        }

        // Where there was no room for two numbers, the one of a shield tells of a loss as well from now on.
        if (volley.Type == DamageType.Shield && (IsBlow(type) || type == DamageType.OverTime))
        {
            volley.Type = type;
            volley.Sign.GameObject.Active = false;
            Dress(volley.View, GetLook(dragon, type));
        }

        volley.Striker = striker;
        volley.Sum += amount;
        volley.Text.Text = volley.IsMute ? "" : Write(volley.Sum, volley.Type);
        if (reason is { } sign && !volley.Sign.GameObject.Active && (sign != DragonBehaviourType.Endurance || volley.Type == DamageType.Shield))
        {
            volley.Sign.SetupFromBehaviour(sign, isOnEnemy: dragon.Model.IsPlayer != (sign is DragonBehaviourType.Invisibility or DragonBehaviourType.Endurance));
            volley.Sign.GameObject.Active = true;
        }

        volley.Sign.Transform.AnchoredPosition = new Vector2((volley.Text.PreferredWidth / 2) + 12, 46);
        volley.Burst.Transform.Size = new Vector2(volley.Text.PreferredWidth + BurstRim.X, BurstRim.Y);
        if (dragon.Model.IsPlayer)
        {
            KeepInWindow(volley);
        }
        else
        {
            KeepApart(volley);
        }

        return volley;
    }

    /// <summary>
    /// The next match of a chain often strikes when the number of the one before has begun to fade. A new one goes on from there, so that the last of them tells
    /// what the whole move has done.
    /// </summary>
    private Volley? GoOn(BattleDragon dragon, int amount, DamageType type, Vector3 position, bool isBlast, bool hasSign)
    {
        if (!_lastBlows.TryGetValue(dragon, out var last) || last.Start < _comboView.MoveBegan || !GoesOn(last.Type, type))
        {
            return null;
        }

        Hurry(volley => volley == last);
        var sum = last.Sum;
        var isGreat = isBlast || last.IsBlast;
        var harder = isGreat ? DamageType.Basic : IsBlow(type) && type > last.Type ? type : last.Type;
        var volley = Begin(dragon, (int)sum + amount, harder, StageSpace.ToStage(position), isGreat, hasSign);
        (volley.Sum, volley.IsSum) = (volley == last ? sum : sum + volley.Sum, true);
        return volley;
    }

    /// <summary>
    /// In a long chain an enemy has one number that grows, not one for each match: several would cover the plates, and nobody could add them up.
    /// </summary>
    private void Grow(Volley volley, DamageType type, bool isBlast)
    {
        var appearsAnew = volley.Age > _volleySeconds;
        if (appearsAnew)
        {
            (volley.Start, volley.IsSum) = (FrameTime.GameTime - SecondsToAppear, true);
            volley.View.PlayAgain(SecondsToAppear);
            volley.Message?.PlayAgain(SecondsToAppear);
        }

        volley.IsBlast |= isBlast;
        var harder = volley.IsBlast ? DamageType.Basic : type;
        if (IsBlow(type) && (harder > volley.Type || volley.Type == DamageType.DragonMissing))
        {
            volley.Type = harder;
            Dress(volley.View, GetLook(volley.Dragon, harder));
        }

        // What began as a scratch may become a great blow. Later in a chain, numbers that have begun to fade still stand around it.
        var scale = GetScale(volley.Dragon, volley.Type, volley.IsBlast);
        if (!appearsAnew && scale > volley.Scale && HasRoom(volley, scale))
        {
            volley.Scale = scale;
            volley.View.Transform.LocalScale = new Vector3(scale, scale, 1);
        }
    }

    private bool HasRoom(Volley volley, float scale) => FindNumbersIn(GetRoom(volley.Place, volley.Sum, volley.Type, scale), scale).TrueForAll(other => other == volley);

    /// <summary>A move strikes an enemy with gems of several colours. Nobody adds up a number for each.</summary>
    private static bool IsSameBlow(Volley open, DamageType next) => IsBlow(next) && (IsBlow(open.Type) || open is { Type: DamageType.DragonMissing, HasMessage: false });

    /// <summary>It begins at its place again, where another may have risen by now, or its own words.</summary>
    private bool CanAppearAnew(Volley volley, int amount) =>
        (!volley.HasMessage || volley.HasSpace) && GetRoom(volley.Place, volley.Sum + amount, volley.Type, volley.Scale) is var room
        && FindNumbersIn(room, volley.Scale).TrueForAll(other => other == volley) && !RisesIntoCombo(room, volley.Scale) && !RisesInto(_voices.Words, room, volley.Scale);

    private static void Dress(AnimatedEffectView number, Look look)
    {
        number.Text!.Style = look.Style;
        number.Picture!.Art = look.Burst;
        number.Picture.GameObject.Active = look.Burst is not null;
    }

    private Look GetLook(BattleDragon dragon, DamageType type)
    {
        var look = _looks.Find(candidate => candidate.Type == type) ?? _looks[0];
        return dragon.Model.IsPlayer && IsBlow(type) ? new Look { Type = type, Style = _styleOfLosses, Scale = look.Scale, Burst = look.Burst } : look;
    }

    /// <summary>A critical hit is a strong one that does more, and a scratch beside a blow is no news.</summary>
    private static bool CountsUp(DamageType shown, DamageType next) =>
        shown == next || (shown == DamageType.Critical && next == DamageType.Strong) || (IsBlow(shown) && next == DamageType.DragonMissing);

    private static bool GoesOn(DamageType shown, DamageType next) => (IsBlow(shown) && (IsBlow(next) || next == DamageType.DragonMissing)) || (shown == DamageType.Shield && next == shown);

    /// <summary>The words under a miss would be untrue under the number of a hit.</summary>
    private static bool CanShare(DamageType shown, DamageType next) =>
        shown == next || (shown is not (DamageType.Missed or DamageType.DragonMissing) && shown == Heal == (next == Heal));

    /// <summary>The scratch that a miss leaves would only make one wonder.</summary>
    private static string Write(long amount, DamageType type) => type == DamageType.Missed
        ? LocalizationManager.GetLocalizedValue("battle_float_miss")
        : Numbers.Write($"{(type == Heal ? "+" : "")}{amount}");

    private Volley? FindOpen(BattleDragon dragon, float seconds, Predicate<Volley> match) =>
        _volleys.Find(open => open.Dragon == dragon && open.Age < seconds && match(open));

    private static bool StandsBeforeAnother(BattleDragon dragon)
    {
        const float bodyWidth = 200;
        return FindEnemiesBeside(dragon).Exists(other =>
            other.Transform.AnchoredPosition - dragon.Transform.AnchoredPosition is var way && way.Y > 0 && Math.Abs(way.X) < bodyWidth);
    }

    /// <summary>With itself.</summary>
    private static List<BattleDragon> FindEnemiesBeside(BattleDragon dragon)
    {
        var enemies = new List<BattleDragon>();
        foreach (var other in dragon.Transform.Parent!.Children)
        {
            if (other.GameObject.GetComponent<BattleDragon>() is { IsDown: false, IsFalling: false, Model.IsPlayer: false } enemy)
            {
                enemies.Add(enemy);
            }
        }

        return enemies;
    }

    /// <summary>There is hardly room for one number each, and none for words that its size says as well.</summary>
    private static bool IsInCrowd(BattleDragon dragon)
    {
        const int crowd = 4;
        return !dragon.Model.IsPlayer && FindEnemiesBeside(dragon).Count >= crowd;
    }

    private static Room GetPlate(BattleDragon enemy)
    {
        var middle = StageSpace.ToStage(enemy.Transform.Position) - new Vector2(0, enemy.PlateDistance);
        return new Room(middle.X - (PlateSize.X / 2), middle.X + (PlateSize.X / 2), middle.Y - (PlateSize.Y / 2), middle.Y + (PlateSize.Y / 2));
    }

    /// <summary>Side by side just over the plate: from there a number doesn't reach the plates of those who stand behind.</summary>
    private static IEnumerable<Vector2> FindPlacesOverPlate(BattleDragon dragon, Room room)
    {
        var (plate, width) = (GetPlate(dragon), room.Right - room.Left);
        return new[] { 0, -0.55f, 0.55f, -1.05f, 1.05f }.Select(step => new Vector2(((plate.Left + plate.Right) / 2) + (step * width), plate.Top - room.Bottom));
    }

    /// <summary>All that flies at a great dragon lands in one place, where its numbers would stand in each other's way.</summary>
    private static bool SumsUp(BattleDragon dragon, DamageType type) => dragon.Model.IsAlpha && IsBlow(type);

    private float GetScale(BattleDragon dragon, DamageType type, bool isBlast) =>
        (SumsUp(dragon, type) ? _looks[0].Scale * _blastScale : GetLook(dragon, type).Scale * (isBlast ? _blastScale : 1)) * (IsInCrowd(dragon) ? ShareInCrowd : 1);

    /// <summary>A number that would have to cover another is counted up in it instead, if that is the same dragon's.</summary>
    private Volley Begin(BattleDragon dragon, int amount, DamageType type, Vector2 middle, bool isBlast, bool hasSign)
    {
        var look = GetLook(dragon, type);

        var scale = GetScale(dragon, type, isBlast);
        var spread = new Vector2(Math.Max(dragon.EffectScale, 1), 1);
        var isBeforeOthers = StandsBeforeAnother(dragon);
        middle.Y -= isBeforeOthers ? _depthBeforeOthers : dragon.Model.IsPlayer ? DepthOnCards : 0;
        var rim = (hasSign ? SignWidth : look.Burst is null ? 0 : (BurstRim.X / 2) - SolidRim) * scale;
        var room = GetRoom(default, amount, type, scale);
        var reach = Math.Min(_reach.X, GetReach(room.Right)) - rim;
        var ceiling = Math.Min(_reach.Y, _heightOfBar - ((Way + ((look.Burst is null ? DigitSize.Y : BurstRim.Y) * ShareOfInk / 2)) * scale));
        const int rows = 4;

        // Below the cards the window ends, and over an enemy the sky does.
        var row = new Vector2(0, dragon.Model.IsPlayer ? DigitSize.Y : -DigitSize.Y);
        var lowest = (dragon.Model.IsPlayer ? -StageSpace.Size.Y / 2 : _heightOfBoard) - room.Bottom;
        Vector2[] places = [.. Enumerable.Range(0, rows).SelectMany(step => _scatter.Select(offset => KeepOnStage(middle + (offset * spread), reach, ceiling) + (step * row)))];
        Vector2[] best = isBeforeOthers ? [.. FindPlacesOverPlate(dragon, room).Select(place => KeepOnStage(place, reach, ceiling))]
            : dragon.Model.IsPlayer ? places
            : places[.._scatter.Length];
        (best, places) = (Array.ConvertAll(best, Lift), Array.ConvertAll(places, Lift));
        if (!dragon.Model.IsPlayer)
        {
            best = Array.ConvertAll(best, KeepOffCombo);
            places = [.. best, .. places];
        }

        List<Rect> words = [.. _voices.Words];
        var enemies = dragon.Model.IsPlayer ? [] : FindEnemiesBeside(dragon);
        var plates = enemies.ConvertAll(GetPlate);
        var free = dragon.Model.IsPlayer ? Array.FindIndex(places, StandsApart) : -1;
        free = free < 0 ? Array.FindIndex(best, place => IsOwn(place) && IsClear(place)) : free;
        free = free < 0 ? Array.FindIndex(best, place => IsOwn(place) && IsFree(place)) : free;
        if (free < 0 && FindOpen(dragon, SecondsToJoin, open => CanShare(open.Type, type)) is { } shared)
        {
            return shared;
        }

        // Beside a blow, the scratch of a colour that nobody has is no news.
        var scratch = free < 0 && IsBlow(type) ? FindOpen(dragon, SecondsToJoin, static open => open.Type == DamageType.DragonMissing) : null;
        if (scratch is not null)
        {
            LeaveAtOnce(scratch);
            free = Array.FindIndex(best, IsClear);
        }

        // Further away it would seem to be somebody else's, and the combo is still told by the next match.
        free = free < 0 && !dragon.Model.IsPlayer ? Array.FindIndex(places, place => IsOwn(place) && IsFree(place)) : free;
        free = free < 0 && !dragon.Model.IsPlayer ? Array.FindIndex(places, place => IsOwn(place) && IsFreeButForCombo(place)) : free;

        // A bar can be covered for a moment sooner than another number, and that one sooner than words. What has been read goes for what is new.
        places = free < 0 ? [.. places.OrderBy(place => !IsOwn(place))] : places;
        free = free < 0 ? Array.FindIndex(places, IsClear) : free;
        free = free < 0 ? Array.FindIndex(places, IsFree) : free;
        if (free < 0 && Array.FindIndex(places, place => FitsBetweenWords(place) && FindInTheWay(place).TrueForAll(static other => other.Age >= SecondsToJoin)) is >= 0 and var read)
        {
            free = read;
            FindInTheWay(places[read]).ForEach(LeaveAtOnce);
        }

        free = free < 0 ? Array.FindIndex(places, place => !RisesInto(words, GetRoom(place, amount, type, scale), scale)) : free;
        var place = places[Math.Max(free, 0)];
        FindInTheWay(place).FindAll(IsDone).ForEach(LeaveAtOnce);
        if (free < 0)
        {
            _voices.MakeRoom(GetWay(GetRoom(place, amount, type, scale), scale));
        }

        var shown = Display(_numberTemplate, "", KeepOnStage(place, _reach.X, ceiling), scale);
        Dress(shown, look);
        if (enemies.Exists(other => other != dragon && RisesOver(GetPlate(other), GetRoom(place, amount, type, scale), scale)))
        {
            // The rays would hide a neighbour's bar, of which the number alone leaves most in sight.
            shown.Picture!.GameObject.Active = false;
        }

        shown.Sign!.GameObject.Active = false;
        var isMute = type == DamageType.Missed && !dragon.Model.IsPlayer && !IsNews(ref _saysMissAgainAt, secondsBetween: 3);
        var volley = new Volley(dragon, shown, isMute) { Scale = scale, IsBlast = isBlast, Type = type, Start = FrameTime.GameTime, Place = place, Sum = scratch?.Sum ?? 0, IsSum = SumsUp(dragon, type) };
        _volleys.Add(volley);
        return volley;

        Vector2 Lift(Vector2 place) => place with { Y = Math.Max(place.Y, lowest) };

        // Beside somebody else it would look like his.
        bool IsOwn(Vector2 place) => enemies.TrueForAll(other => other == dragon || GetDistance(dragon, place) < GetDistance(other, place));

        static float GetDistance(BattleDragon enemy, Vector2 place) => Vector2.Distance(StageSpace.ToStage(enemy.HitPosition), place);

        bool StandsApart(Vector2 place) => IsClear(place) && GetRoom(place, amount, type, scale) is var room
            && FindNumbersIn(room with { Bottom = room.Bottom - Gap, Top = room.Top + Gap }, scale).Count == 0;

        bool IsClear(Vector2 place) => IsFree(place) && !plates.Exists(plate => RisesOver(plate, GetRoom(place, amount, type, scale), scale));

        bool IsFree(Vector2 place) => FitsBetweenWords(place) && FindInTheWay(place).TrueForAll(IsDone);

        bool IsFreeButForCombo(Vector2 place) => !RisesInto(words, GetRoom(place, amount, type, scale), scale) && FindInTheWay(place).TrueForAll(IsDone);

        // The combo stands above those at the side: their numbers rise below it, or over the half of them that is nearer to the middle.
        Vector2 KeepOffCombo(Vector2 place)
        {
            const float halfBody = 160;
            var taken = GetRoom(place, amount, type, scale);
            var below = place with { Y = place.Y - (taken.Top + (Way * scale) - _combo.Y) - 1 };
            if (RisesIntoCombo(taken, scale) && below.Y > StageSpace.ToStage(dragon.Transform.Position).Y)
            {
                return below;
            }

            var inside = _combo.X - ((room.Right - room.Left) / 2);
            var beside = _comboView.IsOnLeft ? Math.Max(place.X, -inside) : Math.Min(place.X, inside);
            return RisesIntoCombo(taken, scale) && Math.Abs(beside - middle.X) < halfBody ? place with { X = beside } : place;
        }

        // What the dragon has lost before gives way to what it loses now.
        bool IsDone(Volley other) => other.Dragon == dragon && other.Age >= SecondsToJoin;

        bool FitsBetweenWords(Vector2 place) => GetRoom(place, amount, type, scale) is var room && !RisesIntoCombo(room, scale) && !RisesInto(words, room, scale);

        List<Volley> FindInTheWay(Vector2 place) => FindNumbersIn(GetRoom(place, amount, type, scale), scale);
    }

    /// <summary>One that made haste may have left already, and somebody else's number be shown by the same view.</summary>
    private void LeaveAtOnce(Volley volley)
    {
        _volleys.Remove(volley);
        if (!_volleys.Exists(other => other.View == volley.View))
        {
            Pool.Return(volley.View);
        }

        if (volley.Message is { } words)
        {
            Pool.Return(words);
        }
    }

    /// <summary>A larger number rises further, so neither may catch up with the one above it.</summary>
    private List<Volley> FindNumbersIn(Room room, float scale) => _volleys.FindAll(other =>
    {
        var taken = GetRoom(other.Place, other.Sum, other.Type, other.Scale);
        var lead = Way * (other.Scale - scale);
        var risen = other.Text.Transform.AnchoredPosition.Y * other.Scale;
        return room.Left < taken.Right && taken.Left < room.Right
            && room.Bottom < taken.Top + Math.Max(risen, lead) && taken.Bottom + Math.Min(lead, 0) < room.Top;
    });

    private static bool RisesOver(Room plate, Room room, float scale) =>
        room.Left < plate.Right && plate.Left < room.Right && room.Bottom < plate.Top && plate.Bottom < room.Top + (Way * scale);

    private bool RisesIntoCombo(Room room, float scale) => (_comboView.IsOnLeft ? -room.Left : room.Right) > _combo.X && room.Top + (Way * scale) > _combo.Y;

    private static bool RisesInto(IEnumerable<Rect> words, Room room, float scale) => GetWay(room, scale) is var way && words.Any(way.Overlaps);

    /// <summary>All that a number passes while it rises.</summary>
    private static Rect GetWay(Room room, float scale) => Rect.FromCorners(new Vector2(room.Left, room.Bottom), new Vector2(room.Right, room.Top + (Way * scale)));

    /// <summary>A large number needs more room. A small one rises by less than its words, which must not catch up with it.</summary>
    private float GetMessageDistance(float scale) => _messageDistance * Math.Max(scale, 1 / scale);

    /// <summary>With the words that may stand under the number.</summary>
    private Room GetRoom(Vector2 place, long amount, DamageType type, float scale)
    {
        var hasWords = type == DamageType.Missed || GetSpecialMessage(type) is not null;
        var digits = Math.Max(1 + (int)Math.Log10(Math.Max(amount, 1)), FewestDigits);
        var rim = _looks.Exists(look => look.Type == type && look.Burst is not null) ? SolidRim * scale : 0;
        var signs = digits + ((digits - 1) / 3 * ShareOfComma) + (type == Heal ? 1 : 0);
        var width = Math.Max((signs * DigitSize.X * scale) + (2 * rim), hasWords ? WordsWidth : 0);
        var height = DigitSize.Y * scale / 2;
        return new Room(place.X - (width / 2), place.X + (width / 2), place.Y - height - (hasWords ? GetMessageDistance(scale) : 0), place.Y + height);
    }

    /// <summary>How far from the middle of the stage a number can begin before the window's edge cuts it.</summary>
    private static float GetReach(float halfWidth)
    {
        // It swells for a moment when it appears.
        const float swelling = 1.2f;
        const float outline = 12;
        return (StageSpace.Size.X / 2) - (halfWidth * swelling) - outline;
    }

    /// <summary>A number that is counted up grows wider than the room that it began with.</summary>
    private static void KeepInWindow(Volley volley) => MoveAside(volley, 0);

    /// <summary>It has room for few digits beside the combo, and may have more by now.</summary>
    private void KeepBesideCombo(Volley volley)
    {
        var room = GetRoom(volley.Place, volley.Sum, volley.Type, volley.Scale);
        if (RisesIntoCombo(room, volley.Scale))
        {
            MoveAside(volley, _comboView.IsOnLeft ? -_combo.X - room.Left : _combo.X - room.Right);
        }
    }

    /// <summary>
    /// The numbers of two neighbours that touch read like one. They make room away from the place of the combo, and who comes to the window's edge there pushes
    /// the others back.
    /// </summary>
    private void KeepApart(Volley grown)
    {
        List<Volley> row = [.. _volleys.Where(other => other == grown || (other.Dragon != grown.Dragon && other.Age < SecondsInTheWay && IsBeside(other, grown))).OrderBy(static volley => volley.Place.X)];
        var side = _comboView.IsOnLeft ? 1 : -1;
        KeepInWindow(grown);
        KeepBesideCombo(grown);
        Push(row, side);
        Push(row, -side);
    }

    private static bool IsBeside(Volley one, Volley other) => Math.Abs(one.Place.Y - other.Place.Y) < DigitSize.Y * ShareOfInk * (one.Scale + other.Scale) / 2;

    /// <summary>Each from the one before it, seen from the other side.</summary>
    private static void Push(List<Volley> row, int side)
    {
        var line = side > 0 ? row : Enumerable.Reverse(row);
        foreach (var (one, next) in line.Zip(line.Skip(1)))
        {
            var missing = ((one.Width + next.Width) / 2) + SideGap - ((next.Place.X - one.Place.X) * side);
            MoveAside(next, side * Math.Max(missing, 0));
        }
    }

    private static void MoveAside(Volley volley, float way)
    {
        var sign = volley.Sign.GameObject.Active ? SignWidth * volley.Scale : 0;
        var reach = GetReach(volley.Width / 2) - sign;
        volley.Place = volley.Place with { X = Math.Clamp(volley.Place.X + way, -reach, reach) };
        volley.Text.Transform.Parent!.Position = StageSpace.ToWorld(volley.Place);
    }

    private static Vector2 KeepOnStage(Vector2 place, float reach, float ceiling) => new(Math.Clamp(place.X, -reach, reach), Math.Min(place.Y, ceiling));

    private AnimatedEffectView Display(AnimatedEffectView template, string text, Vector2 place, float scale = 1)
    {
        var shown = Pool.Take(template, StageSpace.ToWorld(place), scale);
        shown.ExecuteOnAnimEnd(Return);
        shown.Text!.Text = text;
        shown.Speed = 1;
        return shown;
    }

    private readonly record struct Room(float Left, float Right, float Bottom, float Top);

    /// <param name="IsMute">Only its sign is shown: the words stand over somebody else.</param>
    private sealed record Volley(BattleDragon Dragon, AnimatedEffectView View, bool IsMute)
    {
        public required float Scale { get; set; }

        public required bool IsBlast { get; set; }

        public required DamageType Type { get; set; }

        public required double Start { get; set; }

        public Label Text => View.Text!;

        public Picture Burst => View.Picture!;

        public BattleEffectIcon Sign => View.Sign!;

        public double Age => FrameTime.GameTime - Start;

        /// <summary>Its words may have come later than the number, and stay longer.</summary>
        public bool IsOutOfTheWay => Math.Min(Age, FrameTime.GameTime - WordsStart) > SecondsInTheWay;

        public double WordsStart { get; set; } = double.NegativeInfinity;

        public Vector2 Place { get; set; }

        public float Width => Text.PreferredWidth * Scale;

        /// <summary>The enemy who has struck one of the player's dragons.</summary>
        public BattleDragonModel? Striker { get; set; }

        public long Sum { get; set; }

        /// <summary>The words under it.</summary>
        public AnimatedEffectView? Message { get; set; }

        public bool HasMessage => Message is not null;

        /// <summary>No other enemy stands beside a great dragon, so that its number has a place for its words as long as it grows.</summary>
        public bool HasSpace => Dragon.Model.IsAlpha;

        /// <summary>All blows are counted up in it, whatever their colour.</summary>
        public bool IsSum { get; set; }
    }

    /// <summary>How the numbers of one type of damage are written. The invalid type stands for healing.</summary>
    public sealed partial class Look
    {
        [Authored] public DamageType Type { get; set; }
        [Authored] public string Style { get; set; } = "damage";
        [Authored] public float Scale { get; set; } = 1;

        /// <summary>Lies behind the numbers of blows whose colour is good against this dragon.</summary>
        [Authored] public Sprite? Burst { get; set; }
    }
}
