/*
 * Looks up the sprites of one role by id and shows them, unless one that is asked for is missing.
 * The typed Show hands ids and name key to the string one, which keeps the action that OnIconClick
 * runs. A block in reuse has to be hidden first, as BattleRolePanel does, because a failed lookup
 * returns without hiding anything.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The icon of a role, with that of how many it reaches, and its name.</summary>
public sealed partial class BattleRoleComponentBlock : ComponentBlockBase
{
    [Authored] private ImageComponentBlock _specialtyIconImage;
    [Authored] private ImageComponentBlock? _rangeIconImage;
    [Authored] private TextComponentBlock? _titleText;
    [Authored] private TextComponentBlock? _rangeTitle;

    private Action? _onClickAction;

    public void Show(BattleSpecialty? specialty, BattleRange? range, Action? onClick = null) => Show(specialty?.Guid, range?.Guid, specialty?.NameLocKey, onClick);

    /// <summary>Says what the icon of the range means.</summary>
    public void TellRange(BattleRange? range)
    {
        // Show leaves this text alone, so it stays until ResetState clears it.
        if (range?.NameLocKey is { } name)
        {
            _rangeTitle?.ShowWithLocalization(name);
        }
    }

    /// <summary>Stays hidden when one of the icons is missing.</summary>
    public void Show(string? specialtyId, string? rangeId, string? titleLoc, Action? onClick = null)
    {
        _onClickAction = onClick;
        Sprite? specialty = AssetDatabase.BattleSpecialtyIcons.GetSprite(specialtyId ?? "");
        Sprite? range = AssetDatabase.BattleRangeIcons.GetSprite(rangeId ?? "");
        // A null or empty range id is no failure: the role then shows without a range sprite,
        // while an id that finds none stops here.
        if (specialty == null || (range == null && !string.IsNullOrEmpty(rangeId)))
        {
            return;
        }

        _titleText?.Show(titleLoc, "");
        _specialtyIconImage.ShowWithImage(specialty, null);
        _rangeIconImage?.ShowWithImage(range, null);
        Show();
    }

    public void OnIconClick() => _onClickAction?.Invoke();

    public override void ResetState()
    {
        _onClickAction = null;
        _titleText?.ResetState();
        _rangeTitle?.HideAndReset();
        _specialtyIconImage.ResetState();
        _rangeIconImage?.ResetState();
    }
}
