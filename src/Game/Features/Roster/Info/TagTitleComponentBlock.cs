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

    public void Show(IBattleTag? tag, BattleRange? featuredRange, bool isAboutEnemy = false)
    {
        var ending = isAboutEnemy ? "_enemy" : "";
        if (tag is BattleSpecialty role)
        {
            var description = Localization.Get(role.InfoLocKey + ending);
            _role.Show(role, featuredRange);
            _description.Show(featuredRange == null ? description : $"{Localization.Get(featuredRange.NameLocKey!)}. {description}");
        }
        else if (tag is BattleSubtag subtag)
        {
            _subtag.ShowSubtag(subtag, null);
            _description.Show($"{subtag.InfoLocKey}_info{ending}", "");
        }
    }

    public override void ResetState() => HideAndReset(_role, _subtag, _description);
}
