using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>One fighter of a raid, with his rank, his damage and his keys.</summary>
public sealed partial class WorldAlphaPlayerDetail : Component
{
    [Authored] private CanvasGroup _row;
    [Authored] private Picture _background;
    [Authored] private Picture _medal;
    [Authored] private Label _rank;
    [Authored] private Label _alias;
    [Authored] private Label _tag;
    [Authored] private Label _damage;
    [Authored] private Label _keys;
    [Authored] private List<Picture> _cells = [];
    [Authored] private RectTransform _keyAnchor;

    /// <summary>Who has been given a name, and hasn't chosen it, doesn't look for it in a list.</summary>
    [Authored] private GameObject _ownSign;

    /// <summary>For the first ranks, in their order.</summary>
    [Authored] private List<Sprite> _medals = [];
    [Authored] private Look _plain = new();
    [Authored] private Look _own = new();

    /// <summary>How much is seen of a place that nobody has taken yet.</summary>
    [Authored] private float _emptyOpacity = 0.32f;

    public bool IsPlayer { get; private set; }

    public RectTransform GetKeyAnchor() => _keyAnchor;

    public void OnShowKeysTooltip() => ApplicationFacade.GetEventBus<TooltipEventBus>().ShowWorldAlphaKeysTooltip.Invoke();

    public void Setup(Player player)
    {
        IsPlayer = _ownSign.Active = player.IsPlayer;
        _row.Alpha = player == Player.Nobody ? _emptyOpacity : 1;
        var look = IsPlayer ? _own : _plain;
        var medal = int.TryParse(player.Rank, out var rank) ? _medals.ElementAtOrDefault(rank - 1) : null;
        _background.Art = look.Row;
        _medal.Art = medal ?? look.Medal;
        _tag.Color = look.Tag;
        _cells.ForEach(cell => cell.Art = look.Cell);
        _alias.Style = _damage.Style = _keys.Style = look.Letters;
        _rank.Style = (medal == null ? look : _own).Letters;
        _rank.Text = player.Rank;
        _alias.Text = player.PlayerAlias;
        _tag.Text = player.PlayerTag;
        _damage.Text = player.Damage;
        _keys.Text = player.Keys;
    }

    /// <summary>What a row says.</summary>
    public sealed record Player(string Rank, string PlayerAlias, string PlayerTag, string Damage, string Keys, bool IsPlayer)
    {
        public static Player Nobody { get; } = new("-", "-----", "#----", "---", "-", IsPlayer: false);

        /// <summary>The fighters of a raid, the best first. Equal damage shares a rank.</summary>
        public static List<Player> Ranking(WorldAlphaData.Battle battle) =>
        [
            .. from entry in battle.Damage
               orderby entry.Damage descending
               let name = RaidDisplay.GetName(entry.AccountId)
               select new Player(
                   RaidDisplay.Format("{0}", 1 + battle.Damage.Count(other => other.Damage > entry.Damage)),
                   name.Alias,
                   name.Tag,
                   RaidDisplay.Format("{0}", entry.Damage),
                   Numbers.Times(battle.Keys?.Find(keys => keys.AccountId == entry.AccountId)?.Keys ?? 0),
                   entry.AccountId == WorldAlphaModel.AccountId),
        ];
    }

    /// <summary>The player's own row stands out.</summary>
    public sealed partial class Look
    {
        [Authored] public Sprite Row { get; set; } = null!;

        [Authored] public Sprite Cell { get; set; } = null!;

        [Authored] public Sprite Medal { get; set; } = null!;

        [Authored] public string Letters { get; set; } = "";

        [Authored] public Color Tag { get; set; }
    }
}
