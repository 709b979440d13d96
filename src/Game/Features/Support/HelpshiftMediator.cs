using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The game's one way to the support desk.</summary>
public sealed class HelpshiftMediator
{
    private readonly HelpshiftModel _helpshiftModel;
    private readonly Action _onUpdateMetadata;
    private readonly SupportDesk _support;

    /// <param name="onUpdateMetadata">Brings what the model knows of the player up to date.</param>
    public HelpshiftMediator(HelpshiftModel helpshiftModel, Action onUpdateMetadata)
    {
        (_helpshiftModel, _onUpdateMetadata) = (helpshiftModel, onUpdateMetadata);
        _support = new SupportDesk(
            ApplicationFacade.GetService<IDirectoryManager>()!, ApplicationFacade.GetService<IAccountInformation>()!.AccountId(), FrameTime.Provider);
        _support.UnreadCountReceived += UpdateModel;
    }

    public void OpenHelpshiftSupport() => OpenHelpshiftSupportWithMessage("");

    /// <param name="messageText">Stands in the field for the player to send.</param>
    public void OpenHelpshiftSupportWithMessage(string messageText) => OpenDesk().ShowConversation(messageText);

    public void OpenHelpshiftFaq() => OpenDesk().ShowQuestions();

    public void RequestUnreadMessages() => _support.RequestUnreadMessagesCount();

    public void UpdateModel(int count) => _helpshiftModel.SupportNotifCount = count;

    private SupportDeskView OpenDesk()
    {
        _onUpdateMetadata();
        _support.Metadata = _helpshiftModel.Metadata[HelpshiftController.FullPrivacy] is HelpshiftController.FullPrivacyDisabled ? _helpshiftModel.Metadata : null;
        return SupportDeskView.Open(_support);
    }
}
