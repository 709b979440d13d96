using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>One side of a battle in the log's details: who it was, and the team with its fallen darkened.</summary>
public sealed partial class ArenaLogSide : Component
{
    [Authored] private Picture _battleTypeImage;
    [Authored] private Label _teamPower;
    [Authored] private Picture _powerSign;
    [Authored] private Sprite _attackSign;
    [Authored] private Sprite _defenseSign;
    [Authored] private Grid _team;
    [Authored] private Vector2 _cell = new(152, 216);
    [Authored] private Vector2 _cellWithDeeds = new(152, 296);
    [Authored] private ArenaLogCard _cardTemplate;

    [Authored] public ArenaOpponentInfo Info { get; set; }

    /// <param name="deeds">The battle, for the side whose damage and healing are shown.</param>
    public void ShowTeam(List<ArenaDragonData> team, bool defends, string iconId, ArenaBattleData? deeds)
    {
        Clear();
        _battleTypeImage.Art = ArenaUtil.GetIcon(iconId);
        _powerSign.Art = defends ? _defenseSign : _attackSign;
        _teamPower.Text = ArenaUtil.Number(defends ? ArenaModel.GetArenaTeamPower(team) : ArenaUtil.GetArenaTeamPower(team));
        SetCards(team, defends, deeds);
    }

    public void Clear() => _team.Transform.DestroyChildren();

    private void SetCards(List<ArenaDragonData> team, bool defends, ArenaBattleData? deeds)
    {
        _team.CellSize = deeds != null && team.Any(dragon => deeds.DamageDealtPerPlayerDragon.ContainsKey(dragon.Id) || deeds.PointsHealedPerPlayerDragon.ContainsKey(dragon.Id)) ? _cellWithDeeds : _cell;
        foreach (var dragon in defends ? ArenaCards.InFieldOrder(team) : team)
        {
            _cardTemplate.Instantiate(_team.Transform).Show(dragon, defends ? team.Count : null, deeds);
        }
    }
}

/// <summary>A dragon of such a team, over the damage that it has dealt and the health that it has given.</summary>
public sealed partial class ArenaLogCard : Component
{
    [Authored] private RectTransform _anchor;
    [Authored] private GameObject _deeds;
    [Authored] private GameObject _damageRow;
    [Authored] private Label _damage;
    [Authored] private GameObject _healingRow;
    [Authored] private Label _healing;

    private DragonCardUI? _card;

    /// <param name="defenders">The size of the defence that it belongs to; none for an attacker.</param>
    public void Show(ArenaDragonData dragon, int? defenders, ArenaBattleData? deeds)
    {
        _card = ApplicationFacade.GetResource<DragonCardPool>().Get();
        _card.PlaceUnder(_anchor);
        if (defenders is { } count)
        {
            ArenaCards.ShowDefender(_card, dragon, count);
        }
        else
        {
            ArenaCards.ShowAttacker(_card, dragon);
        }

        _card.SetDarkenActive(dragon.DamageReceived >= DragonDatabase.Get().GetDragonById(dragon.Id)?.GetHp(dragon.Level, dragon.Tier));
        _deeds.Active = deeds != null;
        ShowDeed(_damageRow, _damage, deeds?.DamageDealtPerPlayerDragon.GetValueOrDefault(dragon.Id) ?? 0);
        ShowDeed(_healingRow, _healing, deeds?.PointsHealedPerPlayerDragon.GetValueOrDefault(dragon.Id) ?? 0);
    }

    public void ShowDamageTooltip() => ApplicationFacade.GetEventBus<TooltipEventBus>().ShowArenaBattleTooltip.Invoke(true);

    public void ShowHealthTooltip() => ApplicationFacade.GetEventBus<TooltipEventBus>().ShowArenaBattleTooltip.Invoke(false);

    protected override void OnDestroyed() => DragonCardPool.GiveBack(ref _card);

    /// <summary>What a dragon hasn't done is left out, so that what the others did stands out.</summary>
    private static void ShowDeed(GameObject row, Label label, int points)
    {
        row.Active = points > 0;
        label.Text = ArenaUtil.Number(points);
    }
}
