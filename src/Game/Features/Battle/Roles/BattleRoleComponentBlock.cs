using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The icon of a role, with that of how many it reaches, and its name.</summary>
public sealed partial class BattleRoleComponentBlock : ComponentBlockBase
{
    [Authored] private ImageComponentBlock _specialtyIconImage;
    [Authored] private ImageComponentBlock? _rangeIconImage;
    [Authored] private TextComponentBlock? _titleText;

    public void Show(BattleSpecialty? specialty, BattleRange? range) => Show(specialty?.Guid, range?.Guid, specialty?.NameLocKey);

    /// <summary>Stays hidden when one of the icons is missing.</summary>
    public void Show(string? specialtyId, string? rangeId, string? titleLoc)
    {
        Sprite? specialty = AssetDatabase.BattleSpecialtyIcons.GetSprite(specialtyId ?? "");
        Sprite? range = AssetDatabase.BattleRangeIcons.GetSprite(rangeId ?? "");
        if (specialty == null || (range == null && !string.IsNullOrEmpty(rangeId)))
        {
            return;
        }

        _titleText?.Show(titleLoc, "");
        _specialtyIconImage.ShowWithImage(specialty, null);
        _rangeIconImage?.ShowWithImage(range, null);
        Show();
    }

    public override void ResetState()
    {
        _titleText?.ResetState();
        _specialtyIconImage.ResetState();
        _rangeIconImage?.ResetState();
    }
}
