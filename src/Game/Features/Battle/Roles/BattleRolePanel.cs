using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What a dragon is good at. One role with at most one tag has a layout of its own.</summary>
public sealed partial class BattleRolePanel : ComponentBlockBase
{
    [Authored] private TextComponentBlock _description;
    [Authored] private BattleRoleComponentBlock _singleRoleIconBlock;
    [Authored] private BattleSubtagsComponentBlock _singleSubtagComponentBlock;
    [Authored] private BattleRoleComponentBlock _mainRoleIconBlock;
    [Authored] private BattleRoleComponentBlock _subRoleIconBlock;
    [Authored] private BattleSubtagsComponentBlock _subtagsBlock;

    public void ShowRoleInfo(DragonData kind, bool description) =>
        ShowRoleInfo(kind.GetSpecialty(), kind.GetRange(), kind.GetSubSpecialty(), kind.GetSubRange(), kind.GetSubtags(), description);

    /// <param name="description">Whether the main role is explained.</param>
    public void ShowRoleInfo(
        BattleSpecialty? mainRole, BattleRange? mainRange, BattleSpecialty? subRole, BattleRange? subRange, List<BattleSubtag> subtagList, bool description)
    {
        ResetState();
        if (description && mainRole?.InfoLocKey is { } key)
        {
            _description.ShowWithLocalization(key);
        }

        var isRich = subRole != null || subtagList.Count > 1;
        (isRich ? _mainRoleIconBlock : _singleRoleIconBlock).Show(mainRole, mainRange, () => TagListPopupHandler.Open(mainRole, mainRange));
        _subRoleIconBlock.Show(subRole, subRange, () => TagListPopupHandler.Open(subRole, subRange));
        (isRich ? _subtagsBlock : _singleSubtagComponentBlock).Show(subtagList);
        Show();
    }

    public void RebuildLayout() => Transform.RebuildLayout();

    public override void ResetState()
    {
        ComponentBlockBase[] blocks = [_description, _singleRoleIconBlock, _singleSubtagComponentBlock, _mainRoleIconBlock, _subRoleIconBlock, _subtagsBlock];
        Array.ForEach(blocks, static block => block.HideAndReset());
    }
}
