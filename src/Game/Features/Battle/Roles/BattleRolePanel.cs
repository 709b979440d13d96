using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;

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

    /// <summary>Whether a role that stands alone has room for how many it reaches.</summary>
    [Authored] private bool _tellsRange = true;

    public void ShowRoleInfo(DragonData kind, bool description, bool isEnemy = false) =>
        ShowRoleInfo(kind.GetSpecialty(), kind.GetRange(), kind.GetSubSpecialty(), kind.GetSubRange(), GetTags(kind, isEnemy), description, isEnemy);

    /// <summary>
    /// For a dragon that the player meets: many share its role, and its ability is what sets it apart. There is room for one thing that it does
    /// for each role, and a tag for another one would be a riddle.
    /// </summary>
    public void ShowRoleAndAbility(DragonData kind)
    {
        var (ability, subRole) = (kind.GetAbility(), kind.GetSubSpecialty());
        var tellsAll = ability is { Effects.Count: 1 };
        ShowRoleInfo(kind.GetSpecialty(), kind.GetRange(), subRole, kind.GetSubRange(), tellsAll ? kind.GetSubtags() : [], description: true);
        if (ability is { Effects: [{ TargetType: AbilityContextType.Dragon }, ..] })
        {
            _description.Show(string.Join(' ', ability.Effects.Take(subRole == null ? 1 : 2)
                .TakeWhile(static effect => effect.TargetType == AbilityContextType.Dragon)
                .Select((effect, place) => LocalizationUtils.LeaveOutAmounts(LocalizationUtils.GetAbilityEffectInfo(effect, ability.Guid!, place, abilityRank: 0) ?? ""))));
        }
    }

    /// <param name="description">Whether the main role is explained.</param>
    /// <param name="isEnemy">Whether a tap tells what to do against it.</param>
    public void ShowRoleInfo(
        BattleSpecialty? mainRole,
        BattleRange? mainRange,
        BattleSpecialty? subRole,
        BattleRange? subRange,
        List<BattleSubtag> subtagList,
        bool description,
        bool isEnemy = false)
    {
        ResetState();
        if (description && mainRole?.InfoLocKey is { } key)
        {
            _description.ShowWithLocalization(key);
        }

        var isRich = subRole != null || subtagList.Count > 1;
        var main = isRich ? _mainRoleIconBlock : _singleRoleIconBlock;
        main.Show(mainRole, mainRange, () => TagListPopupHandler.Open(mainRole, mainRange, isEnemy));
        if (subRole == null && _tellsRange)
        {
            main.TellRange(mainRange);
        }

        _subRoleIconBlock.Show(subRole, subRange, () => TagListPopupHandler.Open(subRole, subRange, isEnemy));
        (isRich ? _subtagsBlock : _singleSubtagComponentBlock).Show(subtagList, isEnemy);
        Show();
    }

    public void RebuildLayout() => Transform.RebuildLayout();

    public override void ResetState()
    {
        ComponentBlockBase[] blocks = [_description, _singleRoleIconBlock, _singleSubtagComponentBlock, _mainRoleIconBlock, _subRoleIconBlock, _subtagsBlock];
        Array.ForEach(blocks, static block => block.HideAndReset());
    }

    /// <summary>What it never does as an enemy would only frighten, or be a riddle.</summary>
    private static List<BattleSubtag> GetTags(DragonData kind, bool isEnemy) =>
        kind.GetSubtags().FindAll(tag => !isEnemy || LocalizationManager.ContainsKey(TagTitleComponentBlock.GetInfoKey(tag, isAboutEnemy: true)));
}
