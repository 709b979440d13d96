/*
 * Fills a selection block with an entry for each icon id and passes the chosen one to the
 * controller, which closes the popup.
 */
using Kelvar.Engine;
using Social;

namespace Kelvar;

public sealed class ChangeGuildIconPopupHandler : SocialPopupHandler<ChangeGuildIconPopupView, ChangeGuildIconBindings, ChangeGuildIconParameters>;

/// <summary>The emblems that a guild can choose.</summary>
public sealed partial class ChangeGuildIconPopupView : SocialPopupViewBase, ISocialPopupView<ChangeGuildIconBindings, ChangeGuildIconParameters>
{
    [Authored] private GuildIconSelectionComponentBlock _iconSelection;

    public void Show(Func<ChangeGuildIconBindings, ChangeGuildIconParameters> initializationCallback, Action close)
    {
        var parameters = initializationCallback(new(close));
        // OnConfirm expects an icon id, so Index has to be the id given here, not a place in the
        // list.
        _iconSelection.ShowWithData(parameters.IconIds.Select(id => new GuildIconData(id, parameters.OnGetIcon)), cell => parameters.OnConfirm(cell.Data!.Index));
    }

    protected override ComponentBlockBase[] GetBlocks() => [_iconSelection];
}
