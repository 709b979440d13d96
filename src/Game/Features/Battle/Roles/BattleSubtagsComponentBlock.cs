/*
 * Pairs the tags of a dragon with a fixed set of blocks, each of which opens the popup of its tag
 * when tapped. The row resets its blocks before it fills them, so a shorter list leaves no old
 * tags behind. A block keeps its click action until its own reset.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A row of the tags of a dragon, as many as it has room for.</summary>
public sealed partial class BattleSubtagsComponentBlock : ComponentBlockBase
{
    [Authored] private SubtagComponentBlock[] _subtags = [];

    public void Show(List<BattleSubtag> subtags, bool isEnemy)
    {
        ResetState();
        // Zip ends with the shorter side: five tags on three blocks show the first three, and an
        // empty list never reaches Show.
        foreach (var (block, subtag) in _subtags.Zip(subtags))
        {
            block.ShowSubtag(subtag, () => TagListPopupHandler.Open(subtag, null, isEnemy));
            Show();
        }
    }

    public override void ResetState() => Array.ForEach(_subtags, static block => block.HideAndReset());
}

/// <summary>One tag of a dragon.</summary>
public sealed partial class SubtagComponentBlock : ComponentBlockBase
{
    [Authored] private TextComponentBlock _text;

    private Action? _onClickAction;

    public void ShowSubtag(BattleSubtag subtag, Action? onClick)
    {
        _onClickAction = onClick;
        ShowTag(subtag.InfoLocKey ?? "");
    }

    public void OnSubtagButton() => _onClickAction?.Invoke();

    public void ShowTag(string localizationKey)
    {
        _text.ShowWithLocalization(localizationKey);
        Show();
    }

    public override void ResetState()
    {
        _onClickAction = null;
        _text.HideAndReset();
    }
}
