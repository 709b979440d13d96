using Kelvar.Data;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>Names and explains a role or a tag, and how many it reaches, over the list of its dragons.</summary>
public sealed partial class TagTitleComponentBlock : ComponentBlockBase
{
    [Authored] private BattleRoleComponentBlock _role;
    [Authored] private SubtagComponentBlock _subtag;
    [Authored] private TextComponentBlock _description;

    /// <summary>There is no text about enemies for what they never do.</summary>
    public static string GetInfoKey(BattleSubtag tag, bool isAboutEnemy) => $"{tag.InfoLocKey}_info{EndingOf(isAboutEnemy)}";

    public void Show(IBattleTag? tag, BattleRange? featuredRange, bool isAboutEnemy = false)
    {
        if (tag is BattleSpecialty role)
        {
            var description = Localization.Get(role.InfoLocKey + EndingOf(isAboutEnemy));
            _role.Show(role, featuredRange);
            _description.Show(featuredRange == null ? description : $"{Localization.Get(featuredRange.NameLocKey!)}. {description}");
        }
        else if (tag is BattleSubtag subtag)
        {
            _subtag.ShowSubtag(subtag, null);
            _description.Show(GetInfoKey(subtag, isAboutEnemy), "");
        }
    }

    public override void ResetState() => HideAndReset(_role, _subtag, _description);

    private static string EndingOf(bool isAboutEnemy) => isAboutEnemy ? "_enemy" : "";
}
