using System.Diagnostics.CodeAnalysis;
using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>
/// The rules of one battle. Every operation changes the battle at once and gives back what there is to show of it, if anything.
/// </summary>
public sealed class BattleSystem
{
    public const int GridWidth = 7;
    public const int GridHeight = 5;
    internal const float CriticalFactor = 1.5f;

    /// <summary>A little longer than most duels take.</summary>
    private const int TurnsOfDefendersBreath = 16;

    private static readonly CellCoord[] Beside = BoardBehaviourLogic.Beside;

    private readonly BattleManager _battle;
    private readonly List<BattleDragonModel>?[] _playerDragonMap = new List<BattleDragonModel>?[Enum.GetValues<TileColor>().Length - 1];
    private readonly List<BattleAction> _stepsOfEvents = [];

    /// <summary>The enemies hit since the last answers, in order of the first hit, each with the dragon that it will answer.</summary>
    private readonly List<(BattleDragonModel Enemy, BattleDragonModel? Answered)> _enemiesCounterAttacks = [];

    private readonly List<BattleDragonModel> _newlyMaxedSpiritEnemies = [];
    private BattleSpawnModule _battleSpawnModule;
    private BattleTickHandler _tickHandler;

    public BattleSystem(BattleManager battle)
    {
        _battle = battle;
        ComboSystem = new BattleComboSystem(battle.Content.BattleConfig.ComboCurve);
        Initialize();
    }

    /// <summary>The wave being fought, from 0.</summary>
    public int CurrentWave { get; set; }

    /// <summary>Raised at the start of every player turn, the first included.</summary>
    public int CurrentTurn { get; private set; }

    /// <summary>
    /// Whether the defenders of an arena gain no more spirit. Some teams heal and hide faster than others can hurt them, and such a duel would never end.
    /// </summary>
    public bool AreDefendersTired => AreDefendersTiredAfter(moves: 0);

    /// <param name="moves">Of the player, from now on.</param>
    internal bool AreDefendersTiredAfter(int moves) => CurrentTurn + moves >= TurnsOfDefendersBreath && _battle.Type.IsPvpBattleType();

    /// <summary>Whether that has begun with this turn.</summary>
    internal bool HaveDefendersJustTired => AreDefendersTired && CurrentTurn == TurnsOfDefendersBreath;

    /// <summary>Turns left in an alpha battle.</summary>
    public int TurnsRemaining { get; private set; }

    /// <summary>Damage dealt to alphas; in the story, together with that of earlier battles.</summary>
    public int AlphaCurrentDamageDealt { get; private set; }

    public int ResourceGainedAmount { get; private set; }

    public BattleComboSystem ComboSystem { get; }

    public BattleTrackedData TrackedDataStats { get; private set; }

    /// <summary>The player's team in order.</summary>
    public List<BattleDragonModel> AllPlayerDragons { get; } = [];

    /// <summary>Those that stand.</summary>
    public List<BattleDragonModel> ActivePlayerDragons { get; } = [];

    /// <summary>The enemies of the wave.</summary>
    public List<BattleDragonModel> AllEnemyDragons { get; } = [];

    public List<BattleDragonModel> ActiveEnemyDragons { get; } = [];

    /// <summary>Those of the enemies that stand and have to be attacked first. The caller disposes the list.</summary>
    public ListPool.List<BattleDragonModel> EnemyDragonsWithTaunt => BattleAbilityHandler.GetTaunting(ActiveEnemyDragons);

    /// <summary>The same for the player's team.</summary>
    public ListPool.List<BattleDragonModel> PlayerDragonsWithTaunt => BattleAbilityHandler.GetTaunting(ActivePlayerDragons);

    /// <summary>The enemy that the player has chosen for abilities.</summary>
    public BattleDragonModel? FocusedDragon
    {
        get;
        internal set
        {
            field = value;
            using var taunting = EnemyDragonsWithTaunt;
            if (taunting.Count == 0)
            {
                SetFocusDragon();
            }
        }
    }

    /// <summary>
    /// The one that was chosen at the last cast. Abilities at work go on aiming at it: the choice itself may change at any time, and a
    /// server or a replay learns of it with the next cast only.
    /// </summary>
    public BattleDragonModel? FocusOfLastCast { get; internal set; }

    public bool IsLastWave => CurrentWave >= _battle.Model.GetAllWaveDatas().Count - 1;

    public bool IsLastAlphaTurn => _battle.Type.IsAlpha() && TurnsRemaining < 2;

    public bool IsGameOver =>
        (_battle.Type.IsAlpha() && TurnsRemaining < 1)
        || ActivePlayerDragons.Count == 0
        || (IsLastWave && !_battleSpawnModule.HasEnemiesLeft());

    public int StunCounter { get; private set; }

    /// <summary>
    /// Goes up with everything that happens to a dragon or to an effect. Who fires a trigger tells by it whether that has done anything:
    /// what there is to show is no measure.
    /// </summary>
    public int ChangeCount { get; private set; }

    public BattleAction CreateInitialWave() => _battleSpawnModule.CreateInitialWave();

    public BattleAction? CheckActiveEnemies(out bool hasChanged, out bool breaksFlow) =>
        _battleSpawnModule.CheckActiveEnemies(out hasChanged, out breaksFlow);

    public int GetAvailableSpotsCount() => _battleSpawnModule.GetAvailableSpotsCount();

    /// <summary>The defeat, when no dragon of the player stands.</summary>
    public BattleAction? CheckActivePlayerDragons() => ActivePlayerDragons.Count > 0 ? null : Lose();

    public BattleAction? DecreaseTurnRemaining() =>
        _battle.Type.IsAlpha() ? new ChangeAlphaCountdownBattleAction(--TurnsRemaining) : null;

    /// <summary>An alpha battle ends when its turns run out; the damage dealt is what counts.</summary>
    public BattleAction? CheckAlphaTurnCountReached() => _battle.Type.IsAlpha() && TurnsRemaining <= 0 ? Lose() : null;

    public BattleAction ResetTurnsRemaining()
    {
        TurnsRemaining = _battle.Content.AlphaConfig.TotalMatchTurns;
        return new ChangeAlphaCountdownBattleAction(TurnsRemaining);
    }

    /// <summary>Arena opponents are worth medals.</summary>
    public BattleAction? IncrementResourceGainedCount()
    {
        if (_battle.Type != BattleType.PvP)
        {
            return null;
        }

        ResourceGainedAmount += _battle.Content.ArenaConfig.MedalsOpponentDragonDeafeated;
        return new GainResourceBattleAction(ResourceType.Medal, ResourceGainedAmount);
    }

    internal void NoteChange() => ChangeCount++;

    /// <summary>Keeps what the handler of an event has to show until whoever raised the event takes it.</summary>
    internal void ShowWithEvent(BattleAction? action) => _stepsOfEvents.AddIfNotNull(action);

    internal void TakeStepsOfEvents(List<BattleAction> actions)
    {
        actions.AddRange(_stepsOfEvents);
        _stepsOfEvents.Clear();
    }

    /// <summary>Back to before the first wave. The dragons of the team stay the same objects, because the screen holds them.</summary>
    internal void Restart()
    {
        DismissEnemies();
        Initialize();
        ComboSystem.ResetCombo();
        _stepsOfEvents.Clear();
        _enemiesCounterAttacks.Clear();
        _newlyMaxedSpiritEnemies.Clear();
        (FocusedDragon, FocusOfLastCast) = (null, null);
        CurrentWave = 0;
        CurrentTurn = 0;
        StunCounter = 0;
        ResourceGainedAmount = 0;
        foreach (var dragon in AllPlayerDragons)
        {
            dragon.Restart();
            TrackedDataStats.RegisterPlayerDragonInfo(dragon, dragon.Data.Level, dragon.Data.Tier);
        }

        ActivePlayerDragons.Clear();
        ActivePlayerDragons.AddRange(AllPlayerDragons.Where(static dragon => !dragon.Exhausted));
    }

    [MemberNotNull(nameof(_battleSpawnModule), nameof(_tickHandler), nameof(TrackedDataStats))]
    private void Initialize()
    {
        _battleSpawnModule = _battle.Type.IsPvpBattleType() ? new PvpSpawnModule(_battle) : new PveSpawnModule(_battle);
        _tickHandler = new BattleTickHandler();
        TrackedDataStats = new BattleTrackedData();
        TurnsRemaining = _battle.Content.AlphaConfig.TotalMatchTurns;
        AlphaCurrentDamageDealt = _battle.Type == BattleType.Alpha ? _battle.Model.SetupInfo.AlphaDamageDealt : 0;
    }

    private BattleAction Lose()
    {
        _battle.InstanceData.End(isVictory: false, AlphaCurrentDamageDealt);
        return new TeamDefeatedBattleAction(isVictory: false, AlphaCurrentDamageDealt);
    }

    private static void Count<T>(OrderedDictionary<T, int> counts, T key)
        where T : notnull => counts[key] = counts.GetValueOrDefault(key) + 1;

    /// <summary>Casts the ability of a dragon, if the rules allow it and it finds a target.</summary>
    public BattleAction? CastAbility(BattleDragonModel dragon, bool isPlayer, out bool hasCast)
    {
        hasCast = false;
        if ((isPlayer ? ActiveEnemyDragons : ActivePlayerDragons).Count == 0)
        {
            return null;
        }

        if (!_battle.CanDragonCastAbility(dragon))
        {
            if (!dragon.CanUseAbilityThisTurn || dragon.HasEffectWithBehaviour<LockdownDragonBehaviour>())
            {
                _battle.EventBus.CastRefused.Invoke(dragon);
            }

            return null;
        }

        if (!dragon.SpendFullSpirit())
        {
            return null;
        }

        hasCast = true;
        var group = new BattleActionGroup(canSoftComplete: true);
        group.Add(new SpendSpiritBattleAction(dragon));
        using var ticked = ListPool.GetList<ITickable>();
        group.Add(_battle.AbilityHandler.KickstartAbility(dragon.Ability, _battle.GetStandardEnvironmentParameters(isPlayer), ticked));
        RegisterEffectsForTick(ticked, isPlayer);
        _battle.Logs?.LogLaunchAbility.Invoke(dragon, CurrentWave);
        dragon.PostAbilityCast();
        if (isPlayer)
        {
            Count(_battle.Model.DragonColorAbilitiesUsed, dragon.ElementColor);
            TrackedDataStats.RegisterPlayerCast(dragon);
        }
        else
        {
            TrackedDataStats.RegisterAbilityUsed(CurrentTurn, dragon);
        }

        return group;
    }

    /// <summary>Opponents of a dragon that gained more spirit than its own rate gives may gain as well.</summary>
    public BattleAction? TryTriggerCounterSpirit(bool isPlayer, int extraSpirit)
    {
        using var side = (isPlayer ? ActiveEnemyDragons : ActivePlayerDragons).ToPooledList();
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var dragon in side)
        {
            if (dragon.GetEffectWithBehaviour<CounterSpiritDragonBehaviour>() is { } effect)
            {
                var amount = BattleMath.Floor(effect.Model.GetEffectMultiplier() * extraSpirit + extraSpirit);
                if (dragon.ReceiveSpirit(new ManaTrailData(dragon), amount, amount) is { } gained)
                {
                    var group = new BattleActionGroup(canSoftComplete: true);
                    group.Add(gained);
                    group.Add(new PlayCounterSpiritBattleAction(dragon));
                    actions.Add(group);
                }
            }
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: true);
    }

    /// <summary>The damage of a dragon's projectile that hits a dragon.</summary>
    public BattleAction? ExecuteDamageFromProjectile(DragonProjectileData data, out DamageType damageType)
    {
        var target = data.DragonTarget!;
        ComputeDamage(data.AttackingDragon, target, data.Origin, out var damage, out damageType);
        data.IsMiss = damageType == DamageType.Missed;
        _battle.Logs?.LogDamage.Invoke(
            new DamageLogParameters(data.AttackingDragon, target, damage, damageType, data.Origin, CurrentWave));
        return target.ReceiveDamage(
            new BattleDamageParameters(damage, damageType, data.Origin, data.AttackingDragon, TriggerSpecialDamageMessage: true));
    }

    /// <summary>Every ally that stands attacks a drawn enemy, one shortly after the other.</summary>
    public BattleAction? TriggerAllForOne(
        BattleActionChain actionChain, EffectLogic allForOneEffect, List<BattleDragonModel> allies, List<BattleDragonModel> enemies)
    {
        const float delayBetweenAllies = 0.1f;
        using var actions = ListPool.GetList<BattleAction>();
        actions.Add(actionChain);
        for (var i = 0; i < allies.Count && enemies.Exists(static enemy => !enemy.Exhausted); i++)
        {
            var ally = allies[i];
            if (ally.Exhausted)
            {
                continue;
            }

            var data = new DragonProjectileData(
                ally,
                _battle.Rng.RandomElement(enemies),
                DamageOrigin.Ability,
                allForOneEffect.Model.GetEffectMultiplier(ally) + 1f,
                variant: ProjectileVariance.AllForOne);
            var damage = ExecuteDamageFromProjectile(data, out var type);
            _battle.Logs?.LogBasicAttack.Invoke(data.DragonTarget!, ally, type, CurrentWave);
            var chain = new BattleActionChain(canSoftComplete: false);
            chain.Add(new DelayBattleAction(delayBetweenAllies * i));
            chain.Add(new DragonAttackBattleAction(data));
            chain.Add(damage);
            actions.Add(chain);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>
    /// The one damage roll of the battle. Only strong hits can be critical, and a stunned target makes that more likely.
    /// </summary>
    private void ComputeDamage(
        BattleDragonModel attackingDragon, BattleDragonModel targetDragon, DamageOrigin origin, out int damage, out DamageType damageType)
    {
        if (targetDragon.TryDodge(attackingDragon.GetAccuracy()))
        {
            damage = 1;
            damageType = DamageType.Missed;
            return;
        }

        var value = attackingDragon.GetRegularDamageInflictedToDragon(targetDragon, origin, out damageType);
        if (damageType == DamageType.Strong && RollCritical(attackingDragon, targetDragon))
        {
            damageType = DamageType.Critical;
            value *= CriticalFactor;
        }

        damage = BattleMath.Floor(value);
    }

    private bool RollCritical(BattleDragonModel attacker, BattleDragonModel target)
    {
        var multiplier = target.HasEffectWithBehaviour<StunDragonBehaviour>() ? _battle.Content.AlphaConfig.CritChanceMulti : 1.0;
        var chance = multiplier * attacker.GetCriticalChance();
        var roll = _battle.Rng.NextDouble() * 100;
        _battle.Logs?.LogCriticalChanceRoll.Invoke(attacker, chance, roll);
        return chance > roll;
    }

    /// <summary>An enemy whose dragon has fallen meanwhile answers another one: that is drawn even for enemies that cannot answer.</summary>
    public BattleAction? ComputeEnemyCounterAttacks()
    {
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var (enemy, remembered) in _enemiesCounterAttacks)
        {
            var answered = remembered is { Exhausted: false } ? remembered
                : ActivePlayerDragons.Count > 0 ? _battle.Rng.RandomElement(ActivePlayerDragons)
                : null;
            actions.AddIfNotNull(answered is null ? null : TryTriggerCounterAttack(enemy, answered));
        }

        _enemiesCounterAttacks.Clear();
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>
    /// Every enemy gains spirit and counts down, and attacks when its time has come. The player's dragons are those that stand now: one
    /// that falls meanwhile can still be attacked.
    /// </summary>
    public BattleAction? TriggerEnemyAttacks()
    {
        using var enemies = ActiveEnemyDragons.ToPooledList();
        using var players = ActivePlayerDragons.ToPooledList();
        using var quiet = ListPool.GetList<BattleAction>();
        using var attacks = ListPool.GetList<BattleAction>();
        using var shown = ListPool.GetList<BattleAction>();
        var (attackIndex, delay) = (0, 0f);
        foreach (var enemy in enemies)
        {
            if (enemy.Exhausted)
            {
                continue;
            }

            if (enemy.HasEffectWithBehaviour<StunDragonBehaviour>())
            {
                quiet.Add(new ChangeCountdownBattleAction(enemy, enemy.CurrentAttackCountdown));
                continue;
            }

            using var own = ListPool.GetList<BattleAction>();
            var baseAmount = _battle.Content.BattleConfig.SpiritTurnIncrement;
            own.AddIfNotNull(enemy.ReceiveSpirit(new ManaTrailData(enemy), enemy.CalculateSpiritGenerated(baseAmount), baseAmount));
            if (CountsDownToAttack(enemy) && players.Count > 0)
            {
                if (attackIndex == 0)
                {
                    attacks.Add(new BoardFilterBattleAction(show: true));
                }

                attacks.AddIfNotNull(Attack(enemy, players, own, attackIndex++, delay));
                delay += _battle.Timings.EnemyAttackDelay;
                if (!enemy.CanUseAbilityThisTurn && !_battle.AutoPlayEnabled)
                {
                    // An ability has a name to be read, and often several to be struck. Who lets the battle play by itself doesn't wait for that.
                    shown.AddIfNotNull(BattleAction.ConsolidateToGroup(attacks, canSoftComplete: true));
                    attacks.Clear();
                    delay = _battle.Timings.AbilityPause;
                }
            }
            else
            {
                quiet.AddRange(own);
                quiet.Add(new ChangeCountdownBattleAction(enemy, enemy.CurrentAttackCountdown));
            }
        }

        shown.AddIfNotNull(BattleAction.ConsolidateToGroup(attacks, canSoftComplete: true));
        using var turn = ListPool.GetList<BattleAction>();
        turn.AddIfNotNull(BattleAction.ConsolidateToChain(shown, canSoftComplete: true));
        turn.AddIfNotNull(BattleAction.ConsolidateToGroup(quiet, canSoftComplete: false));
        return BattleAction.ConsolidateToGroup(turn, canSoftComplete: true);
    }

    private void RememberCounterAttack(BattleDragonModel enemy, List<BattleDragonModel>? attackers)
    {
        foreach (var (remembered, _) in _enemiesCounterAttacks)
        {
            if (remembered == enemy)
            {
                return;
            }
        }

        _enemiesCounterAttacks.Add((enemy, attackers is null ? null : _battle.Rng.RandomElement(attackers)));
    }

    /// <summary>How many turns an enemy still lets pass because its spirit has become full.</summary>
    internal int CountPauses(BattleDragonModel enemy) => _newlyMaxedSpiritEnemies.Count(waiting => waiting == enemy);

    /// <summary>What the enemies attack on the board in place of the player's dragons, the next one first, and forget their abilities over it.</summary>
    internal ListPool.List<EffectLogic> FindDecoys()
    {
        using var taunting = PlayerDragonsWithTaunt;
        var decoys = _battle.AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
        decoys.RemoveAll(effect => taunting.Count > 0 || !Array.Exists(effect.GetBehaviours(filterLocked: true), static behaviour => behaviour is TauntBoardBehaviour));
        return decoys;
    }

    /// <summary>An enemy whose spirit has just become full waits a turn and then casts.</summary>
    private bool CountsDownToAttack(BattleDragonModel enemy)
    {
        if (_newlyMaxedSpiritEnemies.Remove(enemy))
        {
            enemy.CurrentAttackCountdown = 1;
            return false;
        }

        return --enemy.CurrentAttackCountdown <= 0;
    }

    private BattleAction? Attack(BattleDragonModel enemy, List<BattleDragonModel> players, List<BattleAction> own, int attackIndex, float delay)
    {
        using var chain = ListPool.GetList<BattleAction>();
        if (attackIndex > 0)
        {
            chain.Add(new DelayBattleAction(delay));
        }

        using var tauntPlayers = PlayerDragonsWithTaunt;
        using var decoys = FindDecoys();
        if (decoys is [var decoy, ..])
        {
            AttackTile(enemy, decoy, chain);
        }
        else if (_battle.CanDragonCastAbility(enemy))
        {
            if (attackIndex == 0 && !_battle.AutoPlayEnabled)
            {
                // A plain attack winds up for as long, but an ability would shine right into the numbers of the player's last hits.
                chain.Add(new DelayBattleAction(_battle.Timings.PauseBeforeAbility));
            }

            chain.AddIfNotNull(CastSpecial(enemy));
        }
        else
        {
            AttackDragon(enemy, _battle.Rng.RandomElement(tauntPlayers.Count > 0 ? tauntPlayers : players), chain, own);
        }

        chain.AddIfNotNull(BattleAction.ConsolidateToGroup(own, canSoftComplete: true));
        if (attackIndex == 0 && enemy.IsAlpha)
        {
            chain.Add(new DelayBattleAction(_battle.Timings.EnemyAttackDelay));
        }

        return BattleAction.ConsolidateToChain(chain, canSoftComplete: true);
    }

    /// <summary>The enemy attacks again in its next turn, for as long as the tile taunts.</summary>
    private static void AttackTile(BattleDragonModel enemy, EffectLogic tauntTile, List<BattleAction> chain)
    {
        var hit = tauntTile.OnTrigger(TriggerType.DragonAttack, skipAgeCheck: false);
        chain.Add(new DragonAttackBattleAction(
            new DragonProjectileData(enemy, tauntTile.BoardRecipientCoordinates, DamageOrigin.Basic, damageModifier: 1f)));
        chain.AddIfNotNull(hit);
    }

    private BattleAction? CastSpecial(BattleDragonModel enemy)
    {
        var cast = CastAbility(enemy, isPlayer: false, out var hasCast);
        if (!hasCast)
        {
            return null;
        }

        if (enemy.IsAlpha)
        {
            TrackedDataStats.RegisterAlphaUsedSpecial(CurrentTurn);
        }

        var special = new BattleActionChain(canSoftComplete: true);
        special.Add(new DragonSpecialAttackBattleAction(enemy));
        special.Add(cast);
        special.Add(enemy.ResetAttackCountdown());
        return special;
    }

    private void AttackDragon(BattleDragonModel enemy, BattleDragonModel target, List<BattleAction> chain, List<BattleAction> own)
    {
        var data = new DragonProjectileData(enemy, target, DamageOrigin.Basic, damageModifier: 1f);
        chain.Add(new DragonAttackBattleAction(data));
        chain.AddIfNotNull(ExecuteDamageFromProjectile(data, out var type));
        _battle.Logs?.LogBasicAttack.Invoke(enemy, target, type, CurrentWave);
        own.Add(enemy.ResetAttackCountdown());
        own.AddIfNotNull(TryTriggerCounterAttack(target, enemy));
    }

    /// <summary>A dragon that was hit strikes back, if it can.</summary>
    private BattleAction? TryTriggerCounterAttack(BattleDragonModel damagedDragon, BattleDragonModel attacker)
    {
        if (damagedDragon.Exhausted
            || attacker.Exhausted
            || damagedDragon.GetEffectWithBehaviour<CounterAttackDragonBehaviour>() is not { } effect)
        {
            return null;
        }

        var data = new DragonProjectileData(
            damagedDragon, attacker, DamageOrigin.CounterAttack, effect.Model.GetEffectMultiplier(damagedDragon) + 1f);
        var health = attacker.Stamina;
        var damage = ExecuteDamageFromProjectile(data, out var type);
        if (!damagedDragon.IsPlayer)
        {
            TrackedDataStats.RegisterStrikeBack(damagedDragon, Math.Max(health - attacker.Stamina, 0));
        }

        _battle.Logs?.LogBasicAttack.Invoke(attacker, damagedDragon, type, CurrentWave);
        var chain = new BattleActionChain(canSoftComplete: false);
        chain.Add(new DragonAttackBattleAction(data));
        chain.Add(damage);
        return chain;
    }

    public BattleAction? ForcePlayerDragonStates(List<DragonState> states) => ForceDragonStates(states, AllPlayerDragons, ActivePlayerDragons);

    public BattleAction? ForceEnemyDragonStates(List<DragonState> states) => ForceDragonStates(states, AllEnemyDragons, ActiveEnemyDragons);

    /// <summary>States of another wave fit nobody here and change nothing. Who stands follows from the new numbers.</summary>
    private static BattleAction? ForceDragonStates(
        List<DragonState> states, List<BattleDragonModel> dragons, List<BattleDragonModel> activeDragons)
    {
        if (states.Count != dragons.Count)
        {
            return null;
        }

        using var actions = ListPool.GetList<BattleAction>();
        for (var i = 0; i < states.Count; i++)
        {
            actions.AddIfNotNull(dragons[i].ForceDragonState(states[i]));
        }

        activeDragons.RemoveAll(static dragon => dragon.Exhausted);
        activeDragons.AddRange(dragons.Where(dragon => !dragon.Exhausted && !activeDragons.Contains(dragon)).ToList());
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>Puts the player's team on the field. Empty slots keep their place.</summary>
    public void InitializePlayerTeam()
    {
        var team = _battle.Model.PlayerTeam;
        for (var slot = 0; slot < team.Count; slot++)
        {
            if (team[slot] is { Id.Length: > 0 } owned)
            {
                AddPlayerDragon(owned, slot);
            }
        }
    }

    public BattleActionGroup RevivePlayerDragons()
    {
        var group = new BattleActionGroup(canSoftComplete: false);
        foreach (var dragon in AllPlayerDragons)
        {
            group.Add(dragon.Revive(null, 1f));
        }

        return group;
    }

    /// <summary>Takes spirit and effects from everybody, immunities excepted.</summary>
    public BattleAction? ReinitializeTeams()
    {
        _newlyMaxedSpiritEnemies.Clear();
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var dragon in AllPlayerDragons.Concat(ActiveEnemyDragons))
        {
            actions.Add(dragon.Reinitialize(DragonBehaviourType.Immunity));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private void AddPlayerDragon(PlayerDragonData owned, int slot)
    {
        var kind = _battle.Content.GetDragon(owned.Id);
        var data = new BattleDragonData(
            kind, owned.Level, owned.Tier, owned.AbilityRank, CharacterType.Minion, owned.InitialDamage, owned.Uid);
        var dragon = new BattleDragonModel(data, isPlayer: true, _battle, data.InitialDamage, initialTurnCountdown: 1) { TeamPosition = slot };
        TrackedDataStats.RegisterPlayerDragonInfo(dragon, owned.Level, owned.Tier);
        (_playerDragonMap[(int)dragon.ElementColor] ??= []).Add(dragon);
        AllPlayerDragons.Add(dragon);
        dragon.EventBus.Revived.Connect(DragonRevived);
        dragon.EventBus.Exhausted.Connect(DragonExhausted);
        dragon.EventBus.Damaged.Connect(OnDragonDamaged);
        dragon.EventBus.Healed.Connect(OnDragonHealed);
        if (!dragon.Exhausted)
        {
            ActivePlayerDragons.Add(dragon);
        }
    }

    private BattleActionChain FireProjectile(
        BaseTile tile,
        float multiplier,
        List<EffectLogic> activeBoardEffects,
        List<(BattleDragonModel Enemy, int Color)> missingDragonMessages)
    {
        if (FindBlockingEffect(tile.Coordinates, activeBoardEffects) is { } blockingEffect)
        {
            var stopped = new BattleActionChain(canSoftComplete: true);
            stopped.Add(new TileProjectileBattleAction(new TileProjectileData(tile, blockingEffect)));
            stopped.Add(blockingEffect.OnTrigger(TriggerType.ProjectileHit, skipAgeCheck: false));
            return stopped;
        }

        using var taunting = EnemyDragonsWithTaunt;
        var tauntTarget = taunting.Count > 0 ? _battle.Rng.RandomElement(taunting) : null;
        var data = new TileProjectileData(
            tile, _playerDragonMap[tile.TypeIndex], FindTargets(tile.Coordinates.x, tauntTarget), tauntTarget, multiplier);
        if (data.Targets is [] && ActiveEnemyDragons.Count > 0)
        {
            TrackedDataStats.RegisterStrayShot();
        }

        var chain = new BattleActionChain(canSoftComplete: false);
        chain.Add(new TileProjectileBattleAction(data));
        var hit = new BattleActionGroup(canSoftComplete: false);
        hit.Add(ComputeDamageForTileProjectile(data, missingDragonMessages));
        hit.Add(GiveSpiritToTargets(data.Targets!));
        chain.Add(hit);
        return chain;
    }

    /// <summary>Only the first effect in the way counts; when it has expired the projectile flies on.</summary>
    private static EffectLogic? FindBlockingEffect(CellCoord from, List<EffectLogic> activeBoardEffects)
    {
        foreach (var effect in activeBoardEffects)
        {
            if (effect.IsBlockingProjectile(from.x, from.y))
            {
                return effect.Model.Expired ? null : effect;
            }
        }

        return null;
    }

    /// <summary>
    /// Whether gems of the colour do hardly anything, because nobody in the team has it. Those of a fallen dragon strike on as before, and a great dragon is
    /// stunned by his weakness whoever sends it.
    /// </summary>
    public bool AreGemsWeak(TileColor color) => _playerDragonMap[(int)color] is null && !AllEnemyDragons.Exists(enemy => IsStunnedBy(color, enemy));

    private static bool IsStunnedBy(TileColor color, BattleDragonModel enemy) => enemy.IsAlpha && BattleUtil.SpecializationStrengths[color] == enemy.ElementColor;

    /// <summary>Whom a shot from the cell may hit as things are now: nobody where an effect stops it, and of several that taunt any.</summary>
    public List<BattleDragonModel> FindTargets(CellCoord cell)
    {
        using var effects = _battle.AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
        return FindTargets(cell, effects);
    }

    /// <summary>The same for each cell of a match. Row by row from above, ice on it and beside it breaks before its shot flies.</summary>
    public List<BattleDragonModel>[] FindTargets(IReadOnlyList<CellCoord> match)
    {
        using var effects = _battle.AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
        var targets = new List<BattleDragonModel>[match.Count];
        foreach (var (index, cell) in match.Index().OrderBy(static entry => entry.Item.y).ThenBy(static entry => entry.Item.x))
        {
            effects.RemoveAll(effect => Math.Abs(effect.BoardRecipientCoordinates.x - cell.x) + Math.Abs(effect.BoardRecipientCoordinates.y - cell.y) <= 1);
            targets[index] = FindTargets(cell, effects);
        }

        return targets;
    }

    private List<BattleDragonModel> FindTargets(CellCoord cell, List<EffectLogic> activeBoardEffects)
    {
        using var taunting = EnemyDragonsWithTaunt;
        return FindBlockingEffect(cell, activeBoardEffects) is not null ? []
            : taunting.Count == 0 ? [.. FindTargets(cell.x, tauntTarget: null)]
            : [.. taunting.SelectMany(taunter => FindTargets(cell.x, taunter))];
    }

    /// <summary>Elsewhere gems hit nobody, but charge dragons as well.</summary>
    public bool IsAnybodyOver(int column) => FindTargets(column, tauntTarget: null).Length > 0;

    /// <summary>The enemies of the nearest row that stand over the column, or the one that taunts in their place.</summary>
    public BattleDragonModel[] FindTargets(int column, BattleDragonModel? tauntTarget)
    {
        using var targets = ListPool.GetList<BattleDragonModel>();
        var nearestRow = BattleRow.Top;
        foreach (var enemy in ActiveEnemyDragons)
        {
            var row = enemy.Data.Row;
            if (enemy.Exhausted || row > nearestRow || !enemy.IsOver(column))
            {
                continue;
            }

            if (row < nearestRow)
            {
                targets.Clear();
                nearestRow = row;
            }

            var target = tauntTarget ?? enemy;
            if (!targets.Contains(target))
            {
                targets.Add(target);
            }
        }

        return [.. targets];
    }

    /// <summary>The targets share the damage of all dragons of the tile's colour.</summary>
    private BattleActionGroup ComputeDamageForTileProjectile(
        TileProjectileData data, List<(BattleDragonModel Enemy, int Color)> missingDragonMessages)
    {
        var group = new BattleActionGroup(canSoftComplete: false);
        float count = data.Targets!.Length;
        foreach (var target in data.Targets)
        {
            var amount = 1f;
            var showsMessage = true;
            if (data.Attackers is { } attackers)
            {
                var sum = SumAttacks(data, attackers, target);
                amount = sum / count * data.DamageMultiplier * ComboSystem.CurrentDamageMultiplier;
            }
            else
            {
                data.DamageType = DamageType.DragonMissing;
                showsMessage = !missingDragonMessages.Contains((target, data.SpawnTile.TypeIndex));
                missingDragonMessages.Add((target, data.SpawnTile.TypeIndex));
                _battle.Logs?.LogDamage.Invoke(
                    new DamageLogParameters(null, target, 1, DamageType.DragonMissing, DamageOrigin.Basic, CurrentWave));
            }

            if (IsStunnedBy((TileColor)data.SpawnTile.TypeIndex, target))
            {
                group.Add(IncrementStunCount());
            }

            group.Add(target.ReceiveDamage(new BattleDamageParameters(
                BattleMath.Floor(amount), data.DamageType, DamageOrigin.Basic, Attacker: null, showsMessage)));
            RememberCounterAttack(target, data.Attackers);
            group.Add(StunAlphaWhenFull());
        }

        return group;
    }

    private float SumAttacks(TileProjectileData data, List<BattleDragonModel> attackers, BattleDragonModel target)
    {
        var sum = 0;
        var misses = 0;
        data.DamageType = DamageType.Weak;
        foreach (var attacker in attackers)
        {
            ComputeDamage(attacker, target, DamageOrigin.Basic, out var damage, out var type);
            _battle.Logs?.LogBasicAttack.Invoke(attacker, target, type, CurrentWave);
            _battle.Logs?.LogDamage.Invoke(new DamageLogParameters(attacker, target, damage, type, DamageOrigin.Basic, CurrentWave));
            TrackedDataStats.RegisterBasicDamage(CurrentTurn, attacker, damage);
            sum += damage;
            if (type == DamageType.Missed)
            {
                misses++;
            }
            else if (type > data.DamageType)
            {
                data.DamageType = type;
            }
        }

        if (misses == attackers.Count)
        {
            data.DamageType = DamageType.Missed;
        }

        return sum;
    }

    private BattleAction? GiveSpiritToTargets(BattleDragonModel[] targets)
    {
        var baseAmount = _battle.Content.BattleConfig.SpiritDamageIncrement;
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var target in targets)
        {
            actions.AddIfNotNull(target.ReceiveSpirit(new ManaTrailData(target), target.CalculateSpiritGenerated(baseAmount), baseAmount));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    public BattleAction ResetStunCount()
    {
        StunCounter = 0;
        return new SetStunCountBattleAction(0, resetCount: true);
    }

    private SetStunCountBattleAction IncrementStunCount()
    {
        StunCounter = Math.Min(StunCounter + 1, _battle.Content.AlphaConfig.StunValue);
        return new SetStunCountBattleAction(StunCounter, resetCount: false);
    }

    private BattleAction? StunAlphaWhenFull()
    {
        if (!_battle.Type.IsAlpha() || ActiveEnemyDragons.Count == 0 || StunCounter < _battle.Content.AlphaConfig.StunValue)
        {
            return null;
        }

        TrackedDataStats.RegisterAlphaStunned(CurrentTurn);
        return StunEnemyDragon(ActiveEnemyDragons[0]);
    }

    /// <summary>A stun that is refused leaves the gauge full, and the next hit tries again.</summary>
    private BattleAction? StunEnemyDragon(BattleDragonModel dragon)
    {
        var duration = _battle.Content.AlphaConfig.StunDuration;
        var effect = BattleUtil.CreateEffectLogic(
            "drg_" + dragon.DragonId,
            dragon,
            new EffectParameters(AbilityContextType.Dragon, TriggerType.AbilityCast, duration, TrackExpire: true),
            [new DragonBehaviourParameters(DragonBehaviourType.Stun, DragonTargetType.Self, TriggerType.AbilityCast)],
            [new EffectBehaviourParameters(EffectBehaviourType.Diminish, TriggerType.NewTurnTick)]);
        using var actions = ListPool.GetList<BattleAction>();
        actions.AddIfNotNull(dragon.GainEffect(effect, out var isStunned));
        actions.AddIfNotNull(effect.OnTrigger(TriggerType.AbilityCast, skipAgeCheck: true));
        if (isStunned)
        {
            StunCounter = 0;
            effect.EffectDoneFactory.Register(ResetStunCounterVisual);
            _tickHandler.RegisterEffectForTick(effect, AbilityEffectTickType.EnemyTurnStart);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private BattleAction ResetStunCounterVisual(EffectLogic effect)
    {
        var isAwake = effect.DragonRecipient is { } recipient && !recipient.HasEffectWithBehaviour<StunDragonBehaviour>();
        return new SetStunCountBattleAction(0, resetCount: true, isAwake ? effect.DragonRecipient : null);
    }

    internal void ConnectEnemy(BattleDragonModel dragon)
    {
        dragon.EventBus.Damaged.Connect(OnDragonDamaged);
        dragon.EventBus.Healed.Connect(OnDragonHealed);
        dragon.EventBus.Exhausted.Connect(DragonExhausted);
        dragon.EventBus.SpiritMaxed.Connect(DragonSpiritMaxed);
    }

    /// <summary>An enemy that arrives without health, because earlier battles took it, is beaten at once.</summary>
    internal void AddEnemy(BattleDragonModel dragon)
    {
        if (!AllEnemyDragons.Contains(dragon))
        {
            AllEnemyDragons.Add(dragon);
        }

        if (!dragon.Exhausted)
        {
            ActiveEnemyDragons.Add(dragon);
        }
    }

    /// <summary>The wave is over: nothing that happens to its dragons counts any more.</summary>
    internal void DismissEnemies()
    {
        foreach (var dragon in AllEnemyDragons)
        {
            dragon.EventBus.Damaged.Disconnect(OnDragonDamaged);
            dragon.EventBus.Healed.Disconnect(OnDragonHealed);
            dragon.EventBus.Exhausted.Disconnect(DragonExhausted);
            dragon.EventBus.SpiritMaxed.Disconnect(DragonSpiritMaxed);
            dragon.EventBus.Revived.Disconnect(DragonRevived);
        }

        AllEnemyDragons.Clear();
        ActiveEnemyDragons.Clear();
    }

    internal void DragonRevived(BattleDragonModel dragon) => (dragon.IsPlayer ? ActivePlayerDragons : ActiveEnemyDragons).Add(dragon);

    /// <summary>The player tapped an enemy. Tapping the chosen one again, or a fallen one, chooses none.</summary>
    public void OnDragonSelected(BattleDragonModel? dragon)
    {
        using var taunting = EnemyDragonsWithTaunt;
        if (taunting.Count > 0 && dragon != null)
        {
            _battle.EventBus.ShowNotification.Invoke("battle_taunt_target");
        }

        var isTakenBack = dragon != null && dragon == FocusedDragon;
        if (isTakenBack)
        {
            _battle.ForgetMark();
        }

        FocusedDragon = dragon != null && !isTakenBack && ActiveEnemyDragons.Contains(dragon) ? dragon : null;
        if (isTakenBack && taunting.Count == 0 && ActiveEnemyDragons.Count > 1)
        {
            _battle.EventBus.ShowNotification.Invoke("battle_float_target_free");
        }

        if (dragon?.DragonInstance is { } actor)
        {
            _battle.Logs?.LogDragonSelected.Invoke(actor);
        }
    }

    /// <summary>Shows which enemy abilities go to: one that taunts, otherwise the chosen one.</summary>
    internal void ResetFocusDragon()
    {
        using var taunting = EnemyDragonsWithTaunt;
        if (taunting.Count == 0)
        {
            SetFocusDragon();
        }
        else
        {
            _battle.EventBus.FocusedDragonChanged.Invoke(taunting[0].DragonInstance);
        }
    }

    private void SetFocusDragon() => _battle.EventBus.FocusedDragonChanged.Invoke(FocusedDragon?.DragonInstance);

    private void DragonExhausted(BattleDragonModel dragon)
    {
        if (dragon.IsPlayer)
        {
            ActivePlayerDragons.Remove(dragon);
            return;
        }

        ActiveEnemyDragons.Remove(dragon);
        FocusOfLastCast = FocusOfLastCast == dragon ? null : FocusOfLastCast;
        if (FocusedDragon == dragon)
        {
            FocusedDragon = null;
        }

        _battle.Model.BossesDefeated += dragon.Type.IsBossCharacter() ? 1 : 0;
        Count(_battle.Model.DragonsDefeated, dragon.Data.Data.Species);
        _battle.EventBus.DragonDefeated.Invoke(dragon.Data.Data.Species);
    }

    private void OnDragonDamaged(BattleDragonModel target, BattleDragonModel? attacker, int damage)
    {
        if (target.IsAlpha)
        {
            AlphaCurrentDamageDealt += damage;
        }

        if (attacker is not null)
        {
            TrackedDataStats.RegisterAbilityDamage(CurrentTurn, attacker, damage);
        }
    }

    private void OnDragonHealed(BattleDragonModel? caster, int health)
    {
        if (caster is not null)
        {
            TrackedDataStats.RegisterHeal(CurrentTurn, caster, health);
        }
    }

    private void DragonSpiritMaxed(BattleDragonModel dragon) => _newlyMaxedSpiritEnemies.Add(dragon);

    /// <summary>Effects of the player run down at the start of the player's turn, those of enemies at the end of theirs.</summary>
    public void RegisterEffectsForTick(List<ITickable> effects, bool isPlayer) =>
        _tickHandler.RegisterEffectsForTick(effects, isPlayer ? AbilityEffectTickType.PlayerTurnStart : AbilityEffectTickType.EnemyTurnEnd);

    /// <summary>The start of a player turn also makes abilities usable again.</summary>
    public BattleAction? TriggerTick(AbilityEffectTickType tickType)
    {
        if (tickType == AbilityEffectTickType.PlayerTurnStart)
        {
            ActivePlayerDragons.ForEach(static dragon => dragon.CanUseAbilityThisTurn = true);
            ActiveEnemyDragons.ForEach(static dragon => dragon.CanUseAbilityThisTurn = true);
            CurrentTurn++;
        }

        return _tickHandler.TriggerTick(tickType);
    }

    /// <summary>
    /// Fires the tiles of one step of the board, row by row, and lets the effects on them and around them react. The last out value tells
    /// that the battle is won and the rest of the board no longer matters.
    /// </summary>
    public BattleAction? TilesMatched(
        IReadOnlyList<BaseTile> matchedTiles,
        float force,
        List<EffectLogic> activeBoardEffects,
        TileGrid grid,
        bool isCascade,
        out bool haveEffectsActed,
        out bool shouldEarlyReturn)
    {
        using var tiles = matchedTiles.ToPooledList();
        SortByRow(tiles);
        using var result = ListPool.GetList<BattleAction>();
        using var reacted = ListPool.GetList<BaseTile>();
        using var missingDragonMessages = ListPool.GetList<(BattleDragonModel Enemy, int Color)>();
        haveEffectsActed = false;
        foreach (var tile in tiles)
        {
            var multiplier = SumDamageMultipliers(tile) * force;
            var triggered = TriggerEffects(tile, tiles, grid, isCascade, reacted, ref haveEffectsActed);
            if (tile is { RemovedWhenMatched: true, IsManuallyRemoved: false })
            {
                result.Add(FireTile(tile, triggered, multiplier, activeBoardEffects, missingDragonMessages));
            }
            else
            {
                result.AddIfNotNull(triggered);
            }
        }

        shouldEarlyReturn = IsLastWave && !_battleSpawnModule.HasEnemiesLeft();
        return BattleAction.ConsolidateToGroup(result, canSoftComplete: false);
    }

    /// <summary>Row 0 first, each row from the left.</summary>
    private static void SortByRow(List<BaseTile> tiles)
    {
        for (var settled = 1; settled < tiles.Count; settled++)
        {
            for (var i = settled; i > 0 && OrderOf(tiles[i - 1]) > OrderOf(tiles[i]); i--)
            {
                (tiles[i - 1], tiles[i]) = (tiles[i], tiles[i - 1]);
            }
        }

        static int OrderOf(BaseTile tile) => tile.Coordinates.y * GridWidth + tile.Coordinates.x;
    }

    /// <summary>Read before the match, which may end the effects that strengthen the tile.</summary>
    private static float SumDamageMultipliers(BaseTile tile)
    {
        var sum = 0f;
        foreach (var effect in ((IKelvarTile)tile).ActiveEffects)
        {
            if (effect.BoardRecipientCoordinates == tile.Coordinates)
            {
                foreach (var behaviour in effect.GetBehaviours(filterLocked: true))
                {
                    sum += behaviour is MultiplyTileDamageBoardBehaviour multiply ? multiply.Multiplier : 0f;
                }
            }
        }

        return Math.Max(sum, 1f);
    }

    /// <summary>Tells the effects on the tile and on its neighbours. Each tile reacts once in a step.</summary>
    private static BattleAction? TriggerEffects(
        BaseTile tile, List<BaseTile> tiles, TileGrid grid, bool isCascade, List<BaseTile> reacted, ref bool haveEffectsActed)
    {
        using var actions = ListPool.GetList<BattleAction>();
        var reactedBefore = reacted.Count;
        if (!reacted.Contains(tile))
        {
            var matched = (IKelvarTile)tile;
            actions.AddIfNotNull(matched.Matched(matched, isCascade, out var hasReacted));
            if (hasReacted)
            {
                reacted.Add(tile);
            }
        }

        foreach (var (dx, dy) in Beside)
        {
            var cell = new CellCoord(tile.Coordinates.x + dx, tile.Coordinates.y + dy);
            if (grid.CoordinatesAreValid(cell)
                && grid[cell] is IKelvarTile { IsBeingRemoved: false, ActiveEffects.Count: > 0 } neighbour
                && !HasTileAt(tiles, cell)
                && !reacted.Contains((BaseTile)neighbour))
            {
                actions.AddIfNotNull(neighbour.AdjacentTileMatched(neighbour, isCascade, out var hasReacted));
                if (hasReacted)
                {
                    reacted.Add((BaseTile)neighbour);
                }
            }
        }

        haveEffectsActed |= reacted.Count > reactedBefore;

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private static bool HasTileAt(List<BaseTile> tiles, CellCoord cell)
    {
        foreach (var tile in tiles)
        {
            if (tile.Coordinates == cell)
            {
                return true;
            }
        }

        return false;
    }

    private BattleActionGroup FireTile(
        BaseTile tile,
        BattleAction? triggerActions,
        float multiplier,
        List<EffectLogic> activeBoardEffects,
        List<(BattleDragonModel Enemy, int Color)> missingDragonMessages)
    {
        var group = new BattleActionGroup(canSoftComplete: false);
        group.Add(triggerActions);
        group.Add(FireProjectile(tile, multiplier, activeBoardEffects, missingDragonMessages));
        group.Add(GiveSpiritForTile(tile));
        return group;
    }

    private BattleAction? GiveSpiritForTile(BaseTile tile)
    {
        var baseAmount = _battle.Content.BattleConfig.SpiritGemIncrement;
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var dragon in _playerDragonMap[tile.TypeIndex] ?? [])
        {
            actions.AddIfNotNull(dragon.ReceiveSpirit(new ManaTrailData(dragon, tile), dragon.CalculateSpiritGenerated(baseAmount), baseAmount));
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }
}
