/*
 * Draws the support desk's two pages and passes what the player writes to SupportDesk, which
 * stores the messages and produces the answers. Open only prepares the view and its questions, so
 * the caller picks a page next with ShowQuestions or ShowConversation. While the conversation is
 * visible, each frame looks for a due answer, and any change rebuilds the whole list.
 */
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>The support desk: common questions on one page, the player's own conversation on the other.</summary>
public sealed partial class SupportDeskView : OutsideScreen
{
    [Authored] private Toggle _questionsTab;
    [Authored] private Toggle _conversationTab;
    [Authored] private GameObject _conversationPage;
    [Authored] private ScrollView _questions;
    [Authored] private ScrollView _messages;
    [Authored] private GameObject _invitation;

    /// <summary>Lies on the mail below the conversation until that needs the room.</summary>
    [Authored] private GameObject _sleeper;
    [Authored] private InputField _input;
    [Authored] private SupportEntry _questionTemplate;
    [Authored] private SupportEntry _ownMessageTemplate;
    [Authored] private SupportEntry _answerTemplate;

    /// <summary>Each has the texts "support_question_…" and "support_answer_…".</summary>
    [Authored] private string[] _topics;

    private SupportDesk _desk = null!;

    public static SupportDeskView Open(SupportDesk desk)
    {
        var view = Create<SupportDeskView>();
        // OnFrame and the conversation page use the desk, so it is set before the view opens.
        view._desk = desk;
        view.Open();
        foreach (var topic in view._topics)
        {
            view._questionTemplate.Instantiate(view._questions.Content, active: true).Show(Text($"support_question_{topic}"), Text($"support_answer_{topic}"));
        }

        return view;
    }

    public void ShowQuestions() => ShowPage(isConversation: false);

    public void ShowConversation(string draft)
    {
        _input.Text = draft;
        ShowPage(isConversation: true);
    }

    /// <summary>
    /// The new state is ignored: tapping the tab that is already on sets it on again, so one page
    /// is always chosen.
    /// </summary>
    public void OnQuestionsTab(bool isOn) => ShowPage(isConversation: false);

    public void OnConversationTab(bool isOn) => ShowPage(isConversation: true);

    public void OnSubmit(string text) => OnSend();

    public void OnSend()
    {
        // Blank text is refused and stays in the field.
        if (_desk.Send(_input.Text))
        {
            _input.Text = "";
            ShowMessages();
        }
    }

    protected override void OnFrame()
    {
        // An answer is due 10 seconds after the last message. FetchAnswer returns true once for
        // it, so the list isn't rebuilt every frame.
        if (IsOpen && _conversationPage.Active && _desk.FetchAnswer())
        {
            ShowMessages();
        }
    }

    private static string Text(string key) => LocalizationManager.GetLocalizedValue(key);

    private void ShowPage(bool isConversation)
    {
        _questionsTab.SetSilently(!isConversation);
        _conversationTab.SetSilently(isConversation);
        (_questions.GameObject.Active, _conversationPage.Active) = (!isConversation, isConversation);
        if (isConversation)
        {
            // Fetched first, so that an answer already due appears in the list and is marked read
            // with it.
            _desk.FetchAnswer();
            ShowMessages();
        }
    }

    private void ShowMessages()
    {
        // Showing counts as reading, and if anything was unread, this also resets the model's
        // count to 0.
        _desk.MarkAllRead();
        _invitation.Active = _desk.Messages.Count == 0;
        _messages.Content.DestroyChildren();
        foreach (var message in _desk.Messages)
        {
            var (template, sender, text) = message.IsAutomaticAnswer
                ? (_answerTemplate, "support_automatic_sender", Text("support_automatic_answer"))
                : (_ownMessageTemplate, "support_own_sender", message.Text);
            template.Instantiate(_messages.Content, active: true).Show(Text(sender), text);
        }

        // The sizes compared below depend on the entries just added, so the layout is rebuilt
        // first.
        _messages.Transform.RebuildLayout();
        _messages.VerticalNormalizedPosition = 0;
        // With a view 400 high and a sleeper of 100, it stays while the messages take up to 300.
        _sleeper.Active = _messages.Content.Size.Y + _sleeper.Transform.Size.Y <= _messages.Transform.Size.Y;
    }
}
