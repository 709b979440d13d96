/*
 * Runs the report form for a chat message, from the bus event that opens it to the confirmation at
 * the end. The form passes in bindings that control it and gets back the message with the handlers
 * for its inputs. Those handlers share one request, made anew at each opening, which OnSubmit
 * gives to the chat manager.
 */
using Kelvar.Core;
using OmbrelNet.Chat;

namespace Social.Chat;

public sealed record ReportChatMessageBindings(Action<bool> EnableConfirm, Action<string> SetInput, Action Close);

public sealed record ReportChatMessageParameters(
    ChatMessage Message, Action<string> OnCategoryDropdownSelection, Action<string> OnAdditionalInfoChanged, Action OnConfirm);

/// <summary>Asks what is wrong with a message, and sends that to the moderators.</summary>
public sealed class ReportChatMessageController : IDisposable
{
    public const int MaxInputSize = 400;

    private readonly BusConnections _connections = new();
    private readonly ChatManager _manager;
    private readonly IChatNavigation _navigation;

    public ReportChatMessageController(SocialManager socialManager, IChatNavigation navigation)
    {
        (_manager, _navigation) = (socialManager.GetManager<ChatManager>(), navigation);
        _connections.Connect(socialManager.GetEventBus<GuildChatViewEventBus>().ShowReportView, OnOpenView);
    }

    public void Dispose() => _connections.Dispose();

    private void OnOpenView(ChannelModel channel, ChatMessage message) => _navigation.ShowReportChatMessageView(form =>
    {
        var report = new ReportMessageRequest { MessageId = message.Identifier, ChannelToken = channel.Id };
        // Confirming stays off until a category is chosen.
        form.EnableConfirm(false);
        return new ReportChatMessageParameters(message, OnCategoryDropdown, OnInputChanged, OnSubmit);

        void OnCategoryDropdown(string category)
        {
            report.Category = category;
            form.EnableConfirm(true);
        }

        void OnInputChanged(string text)
        {
            // The request holds the last accepted text, against which the new one is fitted. Only
            // an input beyond 400 characters is written back to the field.
            report.AdditionalInfo = SocialUtil.FitChange(report.AdditionalInfo, text, MaxInputSize);
            if (text.Length > MaxInputSize)
            {
                form.SetInput(report.AdditionalInfo);
            }
        }

        void OnSubmit()
        {
            // Switched off before sending, so that a second press doesn't send the report twice.
            form.EnableConfirm(false);
            _manager.ReportMessage(channel.Id, report, hasArrived =>
            {
                // The form closes whether or not the report has arrived; the confirmation is told
                // which it was.
                form.Close();
                _manager.ShowReportConfirmation(hasArrived);
            });
        }
    });
}
