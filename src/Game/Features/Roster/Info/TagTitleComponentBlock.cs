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

    public void Show(IBattleTag? tag, BattleRange? featuredRange)
    {
        if (tag is BattleSpecialty role)
        {
            _role.Show(role, featuredRange);
            _description.Show(featuredRange == null ? Localization.Get(role.InfoLocKey!) : $"{Localization.Get(featuredRange.NameLocKey!)}. {Localization.Get(role.InfoLocKey!)}");
        }
        else if (tag is BattleSubtag subtag)
        {
            _subtag.ShowSubtag(subtag, null);
            _description.Show($"{subtag.InfoLocKey}_info", "");
        }
    }

    public override void ResetState() => HideAndReset(_role, _subtag, _description);
}
