using Kelvar.Engine;
using Social;
using Social.GamerId;

namespace Kelvar;

/// <summary>A player on a leaderboard. The first three wear rosettes, and the player's own row is blue.</summary>
public sealed partial class ArenaLeaderboardPlayerEntryPanel : ScrollableEntryPanel<ArenaLeaderboardPlayerEntryData>
{
    [Authored] private Picture _background;
    [Authored] private Picture _rankImage;
    [Authored] private Label _rank;
    [Authored] private Label _alias;
    [Authored] private Picture _trophiesImage;
    [Authored] private Label _trophyCount;
    [Authored] private Look _plain = new();
    [Authored] private Look _first = new();
    [Authored] private Look _own = new();

    /// <summary>From the first place downward.</summary>
    [Authored] private Sprite[] _rosettes = [];

    private PlayerInfo? _watched;

    /// <summary>Stands for every name that is unknown, or that the player is too young to be shown.</summary>
    public static string CoppaLeaderBoardName() => PublicGamerInfo.GetAliasFromGamerId(Localization.Get("global_guild_coppa_gamerId"));

    public static string GetName(PlayerInfo player) => SocialUtil.AreAgeGatesOff && player.GamerInfo?.Alias is { Length: > 0 } alias ? alias : CoppaLeaderBoardName();

    public override void Init(ArenaLeaderboardPlayerEntryData data, int index, Action callback)
    {
        ResetPanel();
        base.Init(data, index, callback);
        (_watched = data.PlayerInfo).OnChanged += Refresh;
        Refresh();
    }

    public override void ResetPanel()
    {
        _watched?.OnChanged -= Refresh;
        _watched = null;
    }

    protected override void OnDestroyed() => ResetPanel();

    private void Refresh()
    {
        var look = AccountUtil.GetIsPlayer(Data.PlayerInfo.AccountId) ? _own : Data.Rank == 1 ? _first : _plain;
        var rosette = _rosettes.ElementAtOrDefault((int)Data.Rank - 1);
        _background.Art = look.Row;
        _trophiesImage.Art = look.Cell;
        _rankImage.Art = rosette ?? look.Rank;
        Write(_alias, GetName(Data.PlayerInfo), look.Style);
        Write(_trophyCount, ArenaUtil.Number(Data.Score), look.Style);
        Write(_rank, ArenaUtil.Number(Data.Rank), rosette == null ? look.Style : _own.Style);

        static void Write(Label label, string text, string style) => (label.Style, label.Text) = (style, text);
    }

    /// <summary>The drawings of one kind of row, and the style of its texts.</summary>
    public sealed partial class Look
    {
        [Authored] public Sprite? Row { get; set; }

        [Authored] public Sprite? Cell { get; set; }

        [Authored] public Sprite? Rank { get; set; }

        [Authored] public string Style { get; set; } = "";
    }
}
