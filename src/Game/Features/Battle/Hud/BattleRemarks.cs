using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// All that a battle says in whole sentences, in the sky above the enemies, or below the gems if it speaks of them. An answer comes at once. What nobody has asked for waits for the player's
/// turn, and until he has played for a while since the last remark. What a sign, a number or a light shows isn't said at all.
/// </summary>
internal sealed class BattleRemarks
{
    /// <summary>What the sign beside an enemy is that will cast.</summary>
    public const string Charged = "battle_advice_charged";

    /// <summary>What the sack with a number is, in which something has just landed.</summary>
    public const string LootBag = "battle_advice_loot";

    public const string NoMatch = "battle_float_no_match";

    /// <summary>That the player can choose whom abilities hit.</summary>
    public const string ChooseTarget = "battle_advice_drawn";

    /// <summary>That a charged card can be tapped. Nobody needs to hear it who has done so without a lesson.</summary>
    public const string Ready = "battle_preview_ready";

    /// <summary>What the stripes on a card's bar mean.</summary>
    public const string Striped = "battle_advice_striped";

    public const string Trail = "battle_advice_trail";

    /// <summary>The answer to who taps one.</summary>
    public const string MeaningOfTrail = "battle_trail";

    /// <summary>The answer to who taps the card of a fallen dragon, which is as true during a turn.</summary>
    public const string WornOut = "battle_preview_worn_out";

    private const int BattlesThatTell = 2;

    /// <summary>How often a sentence comes again from which the player went on. Who plays fast would see it in every battle, and never read it.</summary>
    private const int TimesToOffer = 2;

    /// <summary>In moves of the player.</summary>
    private const int Soon = 3;

    /// <summary>More than anything is ever told.</summary>
    private const int Often = 100;

    private const string AnyColour = "battle_advice_any_colour";

    /// <summary>Why an enemy acts sooner than his number says.</summary>
    private const string ChargedByHits = "battle_float_charged_by_hits";
    private const string DrawsAttacks = "battle_taunt_target";
    private const string DrawsAttacksWhenUsed = "battle_advice_draws_attacks";
    private const string GemsOfTheFallen = "battle_float_worn_out";
    private const string Revives = "battle_advice_revives";

    /// <summary>So begins whatever explains something that lies on a gem.</summary>
    private const string MarkOnGem = "battle_mark_";
    private const string ThrownBack = "battle_float_thrown_back";
    private const string ThrowsBack = "battle_advice_throws_back";
    private const string ToldKey = "Told ";
    private const string Unread = "unread ";

    /// <summary>For what has to be compared with what is seen elsewhere: stripes at the other end of the screen, a gem to be found among others, or numbers that have changed.</summary>
    private const float SecondsToLookAround = 2;

    private static readonly HashSet<string> SpeakOfElsewhere = [Striped, ChargedByHits, BoardEffectViews.ClearsCross, BoardEffectViews.ClearsColor];

    /// <summary>What is as true after the next moves, and can wait for longer. Whoever lets his dragons play by themselves needs none of it.</summary>
    private static readonly HashSet<string> Lasting =
        [AimAdvice.HowGemsFly, AimAdvice.OthersInTheWay, AimAdvice.PaleGems, "battle_float_defenders_tired", "battle_float_auto_opened"];

    private readonly BattleManager _battle;
    private readonly BattleVoices _voices;
    private readonly HeavyBlows _blows;

    /// <summary>After how many moves each enemy was to act when the battle was last at rest, and in which turn that was.</summary>
    private readonly Dictionary<BattleDragonModel, (int Moves, int InTurn)> _foreseen = [];

    private bool _isAnybodyHastened;

    /// <summary>An ability that the player has used himself has hit somebody whom gems of its colour hit hard.</summary>
    private bool _hasCastByColor;
    private string? _waiting;
    private string? _waitingLesson;

    /// <summary>The enemy that is spoken of.</summary>
    private BattleDragonModel? _subject;

    /// <summary>The enemy that has thrown damage back last.</summary>
    private BattleDragonModel? _thrower;

    private (string Text, Func<bool> IsStillTrue)? _said;

    public BattleRemarks(BattleManager battle, BattleVoices voices, BusConnections connections)
    {
        (_battle, _voices) = (battle, voices);
        _blows = new HeavyBlows(battle, connections);
        connections.Connect(battle.EventBus.ShowNotification, Say);
        connections.Connect(voices.Quiet, SayWhatWaits);
        connections.Connect(voices.StillQuiet, Remark);
        connections.Connect(battle.EventBus.GridAction, MakeRoom);
        connections.Connect(battle.EventBus.CastRefused, dragon => Show(BattleDragonTooltip.TellHindrance(dragon), dragon, () => !dragon.Exhausted));

        // What the tap itself tells of that enemy comes first.
        connections.Connect(battle.EventBus.FocusedDragonChanged, _ => RuntimeHook.ExecuteNextFrame(CorrectAim));

        connections.Connect(battle.EventBus.AutoPlayStatusChanged, _ => TakeBackUntruth());
        connections.Connect(battle.EventBus.CameToRest, TakeBackUntruth);
        connections.Connect(battle.EventBus.CameToRest, ReviewTurns);
        connections.Connect(battle.EventBus.TeamDefeated, (_, _) => TakeBackUntruth());

        connections.Connect(battle.EventBus.GridShuffled, TellWhyGemsMove);
        connections.Connect(battle.EventBus.PlayDragonToDragonBehaviourTrailEffect, (source, _, deed, _) =>
            _thrower = deed == DragonBehaviourType.Retaliation && source is BattleDragon { Model: { IsPlayer: false } thrower } ? thrower : _thrower);

        // It was about those who have just fallen.
        connections.Connect(battle.EventBus.EnemiesSpawned, (_, _) => _waiting = _waitingLesson = null);
        connections.Connect(battle.EventBus.EnemiesSpawned, (_, arrivals) => arrivals.ForEach(arrival =>
            connections.Connect(arrival.Dragon.DragonInstance!.EventBus.DamageReceived, (blow, _) => _hasCastByColor |= !battle.AutoPlayEnabled && IsCastByColor(blow, arrival.Dragon))));
    }

    /// <summary>A prepared player who has come so far was told what is told once, on days that nobody has played.</summary>
    public static bool HasHeardAll =>
        ApplicationFacade.GetService<IConfiguration>()!.GetBoolean(LoginController.LooksAroundKey, false) && ApplicationFacade.GetModel<ExplorationModelV2>().HasReachedRegion(2);

    /// <summary>Stripes on a whole team say nothing to a newcomer. The first that he sees are of a dragon in danger, and are explained there.</summary>
    public static bool KnowsStripes => CountTold(Striped) > 0 || ApplicationFacade.GetModel<ExplorationModelV2>().HasReachedRegion(2);

    /// <summary>For what a player needs to be told once, or in so many battles.</summary>
    public static void SayOnce(BattleManager battle, string key, int times = 1)
    {
        if (CountTold(key) < times)
        {
            battle.EventBus.ShowNotification.Invoke(key);
        }
    }

    public static int CountTold(string key) => EnginePreferences.GetInt(ToldKey + key, HasHeardAll ? Often : 0);

    public static void NoteTold(string key) => EnginePreferences.Set(ToldKey + key, CountTold(key) + 1);

    /// <summary>Fills a sentence that begins its values with the name of a dragon. Enemies are of the player's own kinds, so it is said whose it is.</summary>
    public static string TellOf(BattleDragonModel dragon, string sentence, string name, params ReadOnlySpan<object?> others)
    {
        var fullName = FindOwner(dragon) is { } owner ? Numbers.Fill(LocalizationManager.GetLocalizedValue(owner), name) : name;
        return Capitalise(Numbers.Fill(sentence, [fullName, .. others]));
    }

    /// <summary>Great dragons have names of their own, and a dragon of the player is only confused with an enemy who is called like it.</summary>
    private static string? FindOwner(BattleDragonModel dragon) =>
        dragon.IsPlayer ? (dragon.Battle.BattleSystem.AllEnemyDragons.Exists(enemy => enemy.DragonId == dragon.DragonId) ? "battle_name_own" : null)
        : dragon.IsAlpha ? null
        : dragon.Battle.Type.IsPvpBattleType() ? "battle_name_enemy"
        : "battle_name_wild";

    /// <summary>For a sentence that begins with one of its values.</summary>
    public static string Capitalise(string sentence) => char.ToUpperInvariant(sentence[0]) + sentence[1..];

    /// <summary>The player went on before he can have read it.</summary>
    /// <param name="told">How often it had been told before.</param>
    /// <returns>Whether it comes again.</returns>
    public static bool TakeBack(string key, int told = 0)
    {
        if (CountTold(Unread + key) >= TimesToOffer)
        {
            return false;
        }

        NoteTold(Unread + key);
        EnginePreferences.Set(ToldKey + key, told);
        return true;
    }

    /// <summary>Now there is more to see than to read. Whoever lets his dragons play by themselves has no other time to read it.</summary>
    private void MakeRoom()
    {
        // Whatever it says of the last turn would be taken for this one.
        (_waiting, _isAnybodyHastened) = (null, false);
        ApplicationFacade.GetModel<FloatingNotificationModel>().NotificationJobs
            .FindAll(job => !job.Parameters.IsNews && (job.IsRead || !_battle.AutoPlayEnabled))
            .ForEach(static job => job.GiveWay());
    }

    private static bool IsCastByColor(DamageEvent blow, BattleDragonModel enemy) =>
        blow is { Origin: DamageOrigin.Ability, Attacker: { IsPlayer: true } caster } && caster.IsStrongAgainstDragon(enemy);

    private void ReviewTurns()
    {
        var now = _battle.BattleSystem.CurrentTurn;
        foreach (var enemy in _battle.BattleSystem.ActiveEnemyDragons)
        {
            var turn = enemy.ForeseeTurn();
            _isAnybodyHastened |= turn.IsAbility && _foreseen.TryGetValue(enemy, out var before) && turn.Moves < before.Moves - (now - before.InTurn);
            _foreseen[enemy] = (turn.Moves, now);
        }
    }

    /// <summary>Whoever looks at the board for his next match would take it for a mistake of the game.</summary>
    private void TellWhyGemsMove()
    {
        if (!_battle.AutoPlayEnabled)
        {
            Show(LocalizationManager.GetLocalizedValue("battle_float_shuffled"), subject: null, static () => true, isOfGems: true);
        }
    }

    /// <summary>What isn't true isn't said, and goes when it stops being so.</summary>
    private void Show(
        string text,
        BattleDragonModel? subject,
        Func<bool> isStillTrue,
        float secondsToGlance = FloatingNotification.Parameters.UsualSecondsToGlance,
        Action? unread = null,
        bool isOfGems = false)
    {
        if (!_battle.InstanceData.IsOver && isStillTrue())
        {
            _said = (text, isStillTrue);
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(text, unread: unread, secondsToGlance: secondsToGlance, isBelowGems: isOfGems);
            if (subject is not null)
            {
                subject.DragonInstance?.EventBus.PointedOut.Invoke();
                _battle.EventBus.SpokenOf.Invoke(subject);
                (subject.DragonInstance as BattleDragon)?.Fallen.ConnectOnce(TakeBackUntruth);
            }
        }
    }

    private void TakeBackUntruth()
    {
        if (_said is { } said && (_battle.InstanceData.IsOver || !said.IsStillTrue()))
        {
            _said = null;
            ApplicationFacade.GetModel<FloatingNotificationModel>().NotificationJobs.FindAll(job => job.Parameters.Text == said.Text).ForEach(static job => job.GiveWay());
        }
    }

    /// <summary>What waits may never be said, and counts only once it is and can have been read.</summary>
    private void Say(string key)
    {
        if (_battle.AutoPlayEnabled ? !Lasting.Contains(key) : _battle.Interactable || key == WornOut)
        {
            var (told, subject) = (CountTold(key), _subject ?? (key == DrawsAttacks ? FindTaunting() : null));
            if (IsStillTrue(key, subject))
            {
                NoteTold(key);
                var secondsToGlance = SpeakOfElsewhere.Contains(key) ? SecondsToLookAround : FloatingNotification.Parameters.UsualSecondsToGlance;
                Show(Write(key, subject), subject, () => IsStillTrue(key, subject), secondsToGlance, NoteUnread, isOfGems: key == NoMatch || (key.StartsWith(MarkOnGem, StringComparison.Ordinal) && !LiesInLowestRow(key)));

                void NoteUnread()
                {
                    if (TakeBack(key, told))
                    {
                        _voices.NoteUnread(key);
                    }
                }
            }
        }
        else if (Lasting.Contains(key))
        {
            _waitingLesson = CountTold(key) < BattlesThatTell ? key : _waitingLesson;
        }
        else
        {
            _waiting = key;
        }
    }

    /// <summary>Words below the gems would lie on the very thing that they explain, and on its counter.</summary>
    private bool LiesInLowestRow(string explanation)
    {
        using var effects = _battle.AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
        return effects.Any(effect => effect.EffectView is BoardEffectView { IsEnding: false } mark && mark.Explanation == explanation
            && BoardEffectViews.IsOnBoard(effect, _battle.Board) && effect.BoardRecipientCoordinates.y == BattleSystem.GridHeight - 1);
    }

    private string Write(string key, BattleDragonModel? subject)
    {
        var text = LocalizationManager.GetLocalizedValue(key);
        return subject is not null && key == Striped ? Numbers.Fill(text, LocalizationUtils.GetColorName(subject.Class))
            : subject is not null ? TellOf(subject, text, LocalizationUtils.GetDragonName(subject.DragonId), GetGem(subject.Class), LocalizationUtils.GetColorName(subject.Class))
            : key == AimAdvice.PaleGems ? Numbers.Fill(text, string.Concat(FindWeakGems().Select(GetGem)))
            : text;
    }

    private IEnumerable<DragonClass> FindWeakGems() => _battle.GetValidTiles().Select(static color => (TileColor)color)
        .Where(_battle.BattleSystem.AreGemsWeak).Select(static color => BattleUtil.ElementToClassReference[color]);

    private static string GetGem(DragonClass color) => FontUtil.GetFontIconString(FontUtil.GetFontIconFromClass(color));

    /// <summary>A lesson that is due has more to say, and shows itself what to do.</summary>
    private void SayWhatWaits()
    {
        var isTaught = ApplicationFacade.GetModel<TutorialsModel>().IsInTutorialView();
        if (!_battle.Interactable || isTaught)
        {
            return;
        }

        if (!_battle.AutoPlayEnabled && !GridController.GridContainsPossibleMatches(_battle.Board))
        {
            // Whoever looks for a match now would look for ever, whatever else there is to tell.
            _battle.EventBus.ShowNotification.Invoke(NoMatch);
        }
        else if (_waiting is { } answer && IsStillTrue(answer, subject: null))
        {
            _waiting = null;
            _battle.EventBus.ShowNotification.Invoke(answer);
        }
        else if (!_battle.AutoPlayEnabled && _isAnybodyHastened && _voices.IsDue(ChargedByHits) && IsStillTrue(ChargedByHits, subject: null))
        {
            // Whoever has counted on the number that he saw before his move feels cheated.
            Advise(ChargedByHits, about: null);
        }
        else if (!_battle.AutoPlayEnabled && FindUnknownMark(static mark => mark.Effect.Model.Data.BlockProjectile) is { } ice)
        {
            // Whoever matches below it would see his gems do nothing.
            Explain(ice);
        }
        else if (!_battle.AutoPlayEnabled && _voices.MaySpeak(BattleVoices.Matter.Danger) && _voices.IsDue(Trail) && FindFirstTrail() is { } end)
        {
            // It lies there from the first move on, which is the one to aim. Dangers stay for some moves, but it is gone once the front row has fallen.
            Advise(Trail, end);
        }
        else if (!_battle.AutoPlayEnabled && _voices.MaySpeak(BattleVoices.Matter.Danger) && FindDue(FindWarningsOnTeam()) is { } danger)
        {
            Advise(danger.Key, danger.About);
        }
        else if (!_battle.AutoPlayEnabled && FindFirstFallen() is { } fallen)
        {
            Advise(GemsOfTheFallen, fallen);
        }
        else if (!_battle.AutoPlayEnabled && _thrower is { } thrower && IsStillTrue(ThrownBack, thrower) && _voices.IsDue(ThrownBack) && _voices.IsDue(ThrowsBack))
        {
            // Small numbers on the whole team say nothing of where they come from.
            Advise(HasOtherEnemies() ? ThrowsBack : ThrownBack, thrower);
        }
        else if (IsAimUnknown())
        {
            // The next tap uses the ability, and whoever taps without having chosen wonders whom it hits.
            Advise(ChooseTarget, about: null);
        }
        else if (MayTellOfColors() && (_hasCastByColor || IsAimToCorrect()))
        {
            // The same tap wastes it on the wrong one, and whoever has just done so looks for the great number that such gems bring.
            TellOfColors();
        }
        else if (!_battle.AutoPlayEnabled && _voices.MaySpeak(BattleVoices.Matter.Danger) && FindDue(_battle.BattleSystem.ActiveEnemyDragons.SelectMany(FindWarnings)) is { } warning)
        {
            Advise(warning.Key, warning.About);
        }
        else if (!_battle.AutoPlayEnabled && FindUnknownMark(static _ => true) is { } mark)
        {
            // It may have gone off after the next moves.
            Explain(mark);
        }
    }

    private void Explain(BoardEffectView mark)
    {
        SayOnce(_battle, mark.Explanation);
        mark.PointOut();
    }

    /// <summary>Of what can wait.</summary>
    private void Remark()
    {
        var blow = _blows.TakeWorst();
        if (!_battle.Interactable || _battle.AutoPlayEnabled || !_voices.MayRemark || ApplicationFacade.GetModel<TutorialsModel>().IsInTutorialView())
        {
            return;
        }

        if (blow is not null)
        {
            Show(_blows.Tell(blow), blow.Culprit, () => !blow.Culprit.Exhausted);
        }
        else if (_waitingLesson is { } lesson)
        {
            _waitingLesson = null;
            _battle.EventBus.ShowNotification.Invoke(lesson);
        }
    }

    private void Advise(string key, BattleDragonModel? about)
    {
        _subject = about;
        SayOnce(_battle, key);
        _subject = null;
    }

    /// <summary>A grey card looks as if its gems were of no use any more, and whoever believes that plays the rest of the battle without them.</summary>
    private BattleDragonModel? FindFirstFallen() => _voices.IsDue(GemsOfTheFallen) && !ApplicationFacade.GetModel<ExplorationModelV2>().HasReachedRegion(2)
        ? _battle.BattleSystem.AllPlayerDragons.Find(static dragon => dragon.Exhausted)
        : null;

    /// <summary>What an enemy can do is told before it hurts, and what the stripes on a bar are when they are first seen. Whoever hears of it only afterwards feels tricked.</summary>
    private (string Key, BattleDragonModel About)? FindDue(IEnumerable<(string Key, BattleDragonModel About)> warnings) => warnings
        .Where(warning => _voices.IsDue(warning.Key))
        .Select(static warning => ((string, BattleDragonModel)?)warning)
        .FirstOrDefault();

    private bool WakesOthers(BattleDragonModel enemy) => _battle.BattleSystem.AllEnemyDragons.Count > 1 && enemy.IsAbilityAvailable()
        && enemy.Ability.EffectModels.SelectMany(static effect => effect.BehaviourModels).OfType<DragonBehaviourModel>().Any(static deed => deed.LogicType.IsReviveRelevant());

    /// <summary>What lies on a gem for the first time says what it does.</summary>
    private BoardEffectView? FindUnknownMark(Func<BoardEffectView, bool> isMeant)
    {
        using var effects = _battle.AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
        return effects.Where(effect => BoardEffectViews.IsOnBoard(effect, _battle.Board) && !IsWasted(effect)).Select(static effect => effect.EffectView).OfType<BoardEffectView>()
            .FirstOrDefault(view => view is { IsAlive: true, IsEnding: false, Explanation.Length: > 0 } && isMeant(view) && _voices.IsDue(view.Explanation));
    }

    /// <summary>Three times hardly anything is still hardly anything.</summary>
    private bool IsWasted(EffectLogic effect) => effect.GetBehaviour<MultiplyTileDamageBoardBehaviour>() is not null
        && _battle.BattleSystem.AreGemsWeak((TileColor)_battle.Board.TileGrid[effect.BoardRecipientCoordinates]!.TypeIndex);

    /// <summary>Whether a sentence fits the battle as it is now. One that only tells how battles work always does.</summary>
    private bool IsStillTrue(string key, BattleDragonModel? subject) => key switch
    {
        "battle_float_auto_off" => !_battle.AutoPlayEnabled,
        "battle_float_auto_match" or "battle_float_auto_still" => _battle.AutoPlayEnabled,
        AimAdvice.OthersInTheWay => IsAnybodyHidden(),
        Striped => subject?.IsThreatened() == true,
        Charged => subject is { Exhausted: false } && CastsSoon(subject),
        ChargedByHits => !_battle.BattleSystem.AreDefendersTired,
        ChooseTarget => FindTaunting() is null && _battle.BattleSystem.FocusedDragon is null && _battle.FindMark() is not null,
        "battle_float_target_free" => _battle.BattleSystem.FocusedDragon is null,
        DrawsAttacksWhenUsed => subject is { Exhausted: false } && WouldDrawAttacks(subject),
        DrawsAttacks => FindTaunting() is { } taunting && (subject ?? taunting).HasEffectWithBehaviour<TauntDragonBehaviour>(),
        GemsOfTheFallen => subject is { Exhausted: true },
        NoMatch => !GridController.GridContainsPossibleMatches(_battle.Board),
        Trail or MeaningOfTrail => FindEndOfTrail() is { } end && (subject ?? end) == end,
        ThrownBack => subject is { Exhausted: false } && subject.HasEffectWithBehaviour<RetaliationDragonBehaviour>(),
        ThrowsBack => HasOtherEnemies() && IsStillTrue(ThrownBack, subject),
        _ => subject is not { Exhausted: true },
    };

    private BattleDragonModel? FindTaunting() => _battle.BattleSystem.ActiveEnemyDragons.Find(static enemy => enemy.HasEffectWithBehaviour<TauntDragonBehaviour>());

    /// <summary>Behind others. Ice and a dragon that draws all attacks keep gems off those in front as well.</summary>
    private bool IsAnybodyHidden()
    {
        var reached = Enumerable.Range(0, _battle.Board.TileGrid.Width).SelectMany(column => _battle.BattleSystem.FindTargets(column, tauntTarget: null)).ToHashSet();
        return FindTaunting() is null && _battle.BattleSystem.ActiveEnemyDragons.Exists(enemy => !reached.Contains(enemy));
    }

    private IEnumerable<BattleDragonModel> FindReached() =>
        Enumerable.Range(0, _battle.Board.TileGrid.Width).SelectMany(column => _battle.BattleSystem.FindTargets(new CellCoord(column, 0)));

    /// <summary>Whom gems hit although others stand in front of him.</summary>
    private BattleDragonModel? FindEndOfTrail() => FindTaunting() is null
        ? FindReached().FirstOrDefault(enemy => _battle.BattleSystem.ActiveEnemyDragons.Exists(other => other.Data.Row < enemy.Data.Row))
        : null;

    private BattleDragonModel? FindFirstTrail() =>
        ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial() || ApplicationFacade.GetModel<ExplorationModelV2>().HasReachedRegion(2) ? null : FindEndOfTrail();

    /// <summary>There is still time to fell an enemy or to heal, and to keep a weak dragon from calling all attacks upon itself.</summary>
    private IEnumerable<(string Key, BattleDragonModel About)> FindWarningsOnTeam() => ApplicationFacade.GetModel<TutorialsModel>().LeadsBattles ? []
        : _battle.BattleSystem.ActivePlayerDragons.Where(static dragon => dragon.IsThreatened()).Select(static dragon => (Striped, dragon))
            .Concat(_battle.BattleSystem.ActivePlayerDragons.Where(WouldDrawAttacks).Select(static dragon => (DrawsAttacksWhenUsed, dragon)));

    /// <summary>The last one that stands bears them all anyway.</summary>
    private bool WouldDrawAttacks(BattleDragonModel dragon) => _battle.BattleSystem.ActivePlayerDragons.Count > 1 && dragon.CanCastAbilityAfterAnimation()
        && dragon.Ability.EffectModels.SelectMany(static effect => effect.BehaviourModels).Any(static behaviour => behaviour is DragonBehaviourModel { LogicType: DragonBehaviourType.Taunt });

    /// <summary>The player has just chosen an enemy, and looks whom his ability will hit.</summary>
    private void CorrectAim()
    {
        if (_battle.Interactable && !ApplicationFacade.GetModel<TutorialsModel>().IsInTutorialView() && MayTellOfColors() && IsAimToCorrect())
        {
            TellOfColors();
        }
    }

    private bool MayTellOfColors() => !_battle.AutoPlayEnabled && _voices.MaySpeak(BattleVoices.Matter.Danger) && _voices.IsDue(AnyColour)
        && !ApplicationFacade.GetModel<TutorialsModel>().LeadsBattles;

    private void TellOfColors() => Advise(AnyColour, about: null);

    /// <summary>Whoever doesn't know that only gems mind colours aims an ability at the weak one.</summary>
    private bool IsAimToCorrect() => FindTaunting() is null
        && _battle.BattleSystem.ActivePlayerDragons.Exists(dragon => dragon.CanCastAbilityAfterAnimation() && dragon.Data.Data.SpecialtyId == "specialty_damager" && IsAimedByColor(dragon));

    private bool IsAimedByColor(BattleDragonModel dragon) => _battle.BattleSystem.FocusedDragon is { } aimedAt && dragon.IsStrongAgainstDragon(aimedAt)
        && !_battle.BattleSystem.ActiveEnemyDragons.TrueForAll(dragon.IsStrongAgainstDragon);

    /// <summary>The frame around an enemy would look like advice to one who doesn't know that he could choose.</summary>
    private bool IsAimUnknown() => !_battle.AutoPlayEnabled && _voices.MaySpeak(BattleVoices.Matter.Danger) && _voices.IsDue(ChooseTarget) && IsStillTrue(ChooseTarget, subject: null);

    private static bool CastsSoon(BattleDragonModel enemy) => enemy.ForeseeTurn() is { IsAbility: true, Moves: <= Soon };

    private bool HasOtherEnemies() => _battle.BattleSystem.ActiveEnemyDragons.Count > 1;

    /// <summary>What the player can do about an ability that is near, and about that which makes an enemy last longer. Its sign says only what it is, and a shield says it all.</summary>
    private IEnumerable<(string Key, BattleDragonModel About)> FindWarnings(BattleDragonModel enemy) => BattleEffectIconsContainer.FindLasting(enemy)
        .Select(behaviour => behaviour.Model.LogicType switch
        {
            DragonBehaviourType.CounterAttack => "battle_advice_hits_back",
            DragonBehaviourType.Retaliation when HasOtherEnemies() => ThrowsBack,
            DragonBehaviourType.Invisibility => "battle_advice_hidden",
            DragonBehaviourType.Taunt when HasOtherEnemies() => "battle_advice_decoy",
            _ => null,
        })
        .Prepend(CastsSoon(enemy) ? Charged : null)
        .Prepend(enemy.ForeseeTurn().IsAbility && enemy.IsHastenedByHits && IsStillTrue(ChargedByHits, enemy) ? ChargedByHits : null)
        .Prepend(WakesOthers(enemy) ? Revives : null)
        .OfType<string>()
        .Select(warning => (warning, enemy));
}
