/*
 * Turns the loot of a fallen enemy into flying cards. Initialize must come first, since it stores
 * the battle and readies the bag and the pool. OnDragonExhausted then sends a single medal drop to
 * the counter, or starts Drop, which releases loot cards one after another towards the bag. Each
 * card counts in _onTheirWay until its arrival callback lowers the count, returns it to the pool
 * and raises an event on the battle's bus.
 */
using System.Collections;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Lets fallen enemies drop what the server has given them: loot for the bag, or in the arena medals for the counter.</summary>
public sealed partial class BattleLootDrops : Component
{
    private const int InARow = 3;

    [Authored] private BattleResourceCollect _battleResourceCollectMfxTemplate;
    [Authored] private LootResourceCollect _lootResourceCollectMfxTemplate;
    [Authored] private LootBagUI _lootBagUI;
    [Authored] private RectTransform _medalCounter;
    [Authored] private BattleComboView _comboView;
    [Authored] private float _secondsBetweenDrops = 0.3f;
    [Authored] private float _spacing = 165;

    /// <summary>One that is revived and falls again has nothing left.</summary>
    private readonly HashSet<BattleDragonModel> _defeatedDragons = [];
    private BattleManager _battle = null!;
    private int _onTheirWay;

    /// <summary>Something has not reached the bag or the counter yet.</summary>
    public bool IsAnythingFlying => _onTheirWay > 0;

    private EffectPools Pool => field ??= new EffectPools(Transform);

    private static bool KnowsLoot => ApplicationFacade.GetModel<PlayerModel>().IsFeatureUnlocked(Feature.RandomLoot);

    public void Initialize(BattleManager battle)
    {
        _battle = battle;
        // Set before the bag's own Initialize, which answers requests for its content only if it
        // is active by then.
        _lootBagUI.GameObject.Active = battle.Model.BattleCanDropRareLoot();
        _lootBagUI.Initialize(battle.EventBus);
        Pool.Prepare(battle.Type.IsPvpBattleType() ? _battleResourceCollectMfxTemplate : _lootResourceCollectMfxTemplate, 3);
    }

    public void Deinitialize() => _lootBagUI.Deinitialize();

    public void OnDragonExhausted(BattleDragon enemy)
    {
        var dropsSomething = _battle.Type == BattleType.PvP || _battle.Type.IsBattleRandomLootCompatible();
        // The order matters: a dragon is marked only in battles that drop something, and the model
        // is asked for loot only at its first fall.
        if (!dropsSomething || !_defeatedDragons.Add(enemy.Model) || _battle.Model.GetLootDroppedForDefeatedDragon()?.Loots is not { } items)
        {
            return;
        }

        // Only a list of exactly one medal item goes to the counter; anything else is treated as
        // loot.
        if (items is [{ ResourcePair: { Type: ResourceType.Medal } medals }])
        {
            var drop = Pool.Take(_battleResourceCollectMfxTemplate, enemy.Transform.Position);
            KeepBelowCombo(drop);
            drop.SetAmountText(medals.Amount);
            _onTheirWay++;
            drop.StartSequence(_medalCounter.Position, medal =>
            {
                _onTheirWay--;
                Pool.Return(medal);
                _battle.EventBus.ResourceCollected.Invoke();
            });
        }
        else if (KnowsLoot)
        {
            List<LootItem> valid = [.. items.Where(static item => item.IsValid())];
            // Counted all at once before the first card starts, so IsAnythingFlying stays true
            // through the pauses; invalid items are sorted out first, as they would never arrive
            // to be subtracted.
            _onTheirWay += valid.Count;
            StartRoutine(Drop(valid, enemy.Transform.Position));
        }
    }

    /// <summary>What is hidden arrives nowhere.</summary>
    protected override void OnDisabled() => _onTheirWay = 0;

    /// <summary>Who falls at the side leaves it on the ground: higher up, neither it nor the combo could be read.</summary>
    private void KeepBelowCombo(BattleResourceCollect drop)
    {
        const float halfCard = 94;
        var (middle, combo) = (drop.Transform.AnchoredPosition + new Vector2(0, drop.Rise), _comboView.Place);
        if (combo.Overlaps(new Rect(middle - new Vector2(halfCard), new Vector2(2 * halfCard))))
        {
            // Lowers the card until its top edge meets the bottom of the combo: with the middle at
            // 500 and the combo from 550 up, 500 + 94 - 550 moves it down by 44.
            drop.Transform.AnchoredPosition -= new Vector2(0, middle.Y + halfCard - combo.Min.Y);
        }
    }

    private IEnumerator Drop(List<LootItem> items, Vector3 origin)
    {
        foreach (var (index, item) in items.Index())
        {
            // Side by side towards the middle, so that none hides the one before.
            var drop = Pool.Take(_lootResourceCollectMfxTemplate, origin);
            // With a spacing of 165, a drop at X -400 gives cards at -400, -235 and -70, and the
            // fourth starts over at -400. This comes before KeepBelowCombo, which tests the
            // shifted place, and before StartSequence, which aims the trail from it.
            drop.Transform.AnchoredPosition += new Vector2(float.CopySign(index % InARow * _spacing, -drop.Transform.AnchoredPosition.X), 0);
            KeepBelowCombo(drop);
            drop.SetupLoot(item);
            drop.StartSequence(_lootBagUI.Transform.Position, card =>
            {
                _onTheirWay--;
                Pool.Return(card);
                _battle.EventBus.LootReceived.Invoke(item);
                if (_lootBagUI.GameObject.Active)
                {
                    BattleRemarks.SayOnce(_battle, BattleRemarks.LootBag);
                }
            });
            yield return new WaitForSeconds(_secondsBetweenDrops);
        }
    }
}
