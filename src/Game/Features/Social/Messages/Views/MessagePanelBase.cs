/*
 * Keeps a pool of entry panels and fills as many as the loaded pages allow. A derived ShowPanel
 * passes its models and a filling action to InitializeMessages; LoadMoreMessages adds a page and
 * calls ShowPanel again. Initialize has to come first, as it sets Parameters and goes back to one
 * page.
 */
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>One of the message centre's two lists. It shows its entries a page at a time.</summary>
public abstract partial class MessagePanelBase : Component
{
    public const int MaxMessageDisplayed = 10;

    private readonly List<MessageCenterItemPanelBase> _messages = [];

    [Authored] private MessageCenterItemPanelBase _itemTemplate;
    [Authored] private RectTransform _pageContent;
    [Authored] private GameObject _loadMore;
    [Authored] private TextComponentBlock _noMessagesText;
    [Authored] private ScrollView _scrollRect;

    private int _wanted = MaxMessageDisplayed;

    protected MessageParameters Parameters { get; private set; } = null!;

    public void Initialize(MessageParameters messageParameters) => (Parameters, _wanted) = (messageParameters, MaxMessageDisplayed);

    /// <summary>Shows the messages as they are now, as many pages as before.</summary>
    public abstract void ShowPanel();

    public void LoadMoreMessages()
    {
        _wanted += MaxMessageDisplayed;
        ShowPanel();
    }

    public void ResetScrolling() => _scrollRect.VerticalNormalizedPosition = 1;

    protected void InitializeMessages<TModel, TPanel>(List<TModel> models, Action<TPanel, TModel> show)
        where TPanel : MessageCenterItemPanelBase
    {
        // With 23 models and _wanted at 20, 20 are shown and more can be loaded. The next page
        // raises _wanted to 30, which shows all 23 and hides the button.
        var count = Math.Min(_wanted, models.Count);
        // Panels are only ever added. Those beyond the count are hidden below and used again when
        // the list grows.
        while (_messages.Count < count)
        {
            _messages.Add(_itemTemplate.Instantiate(_pageContent));
        }

        for (var i = 0; i < _messages.Count; i++)
        {
            _messages[i].GameObject.Active = i < count;
            if (i < count)
            {
                // The template has to be a TPanel, or this cast throws.
                show((TPanel)_messages[i], models[i]);
            }
        }

        InitializeLoadMore(models.Count);
    }

    protected void InitializeNoMessage(bool hasMessages, string localizationKey)
    {
        _noMessagesText.SetLocalizedText(localizationKey);
        _noMessagesText.GameObject.Active = !hasMessages;
    }

    private void InitializeLoadMore(int maxMessages) => _loadMore.Active = _wanted < maxMessages;
}
