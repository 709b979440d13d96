/*
 * Fills the picture popup from what its controller returns. Show hands over the close action and
 * gets the ids, the callbacks and the choice of message back, so nothing can be shown before that
 * call.
 */
using Kelvar.Engine;
using Social.GamerId;

namespace Kelvar;

public sealed class ChangeGamerIconPopupHandler : SocialPopupHandler<ChangeGamerIconPopupView, ChangeGamerIconBindings, ChangeGamerIconParameters>;

/// <summary>The pictures that a player can choose.</summary>
public sealed partial class ChangeGamerIconPopupView : SocialPopupViewBase, ISocialPopupView<ChangeGamerIconBindings, ChangeGamerIconParameters>
{
    private const string FirstTimeMessageLocalizationKey = "gamerid_popup_changeicon_content";
    private const string MessageLocalizationKey = "gamerid_popup_changeicon_content_rename";

    [Authored] private TextComponentBlock _message;
    [Authored] private GamerIconSelectionComponentBlock _iconSelection;

    public void Show(Func<ChangeGamerIconBindings, ChangeGamerIconParameters> initializationCallback, Action close)
    {
        var parameters = initializationCallback(new(close));
        _message.ShowWithLocalization(parameters.FirstTime ? FirstTimeMessageLocalizationKey : MessageLocalizationKey);
        // Index carries the id of the picture, not its place in the list: if the first picture has
        // id 12, choosing it passes 12 to OnConfirm. Each cell gets OnGetIcon to fetch its own
        // picture.
        _iconSelection.ShowWithData(
            parameters.IconIds.Select(id => new GamerIconData((int)id, parameters.OnGetIcon)), cell => parameters.OnConfirm(cell.Data!.Index));
    }

    protected override ComponentBlockBase[] GetBlocks() => [_message, _iconSelection];
}
