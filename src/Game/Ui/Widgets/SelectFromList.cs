/*
 * Keeps one index into an authored list and moves it a step per click, wrapping at both ends.
 * Buttons and outside callers alike go through Select, which stores the index, raises the event
 * and then refreshes the label.
 */
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>Leafs through some choices, round and round.</summary>
public sealed partial class SelectFromList : Component
{
    /// <summary>At least one.</summary>
    [Authored] private List<Choice> _choices = [];

    [Authored] private int _defaultChoiceIndex;
    [Authored] private Button _previous;
    [Authored] private Button _next;
    [Authored] private Label _selected;

    private int _currentChoiceIndex;

    /// <summary>The player has chosen something else.</summary>
    public event Action<Choice> OnSelectionChanged = static _ => { };

    public Choice GetDefault() => _choices[_defaultChoiceIndex];

    public void SelectNext() => Select(_currentChoiceIndex + 1);

    /// <summary>
    /// Adding the count keeps the index from going negative, since % keeps the sign: with three
    /// choices, 0 - 1 + 3 = 2 is the last one.
    /// </summary>
    public void SelectPrevious() => Select(_currentChoiceIndex - 1 + _choices.Count);

    public void UpdateText() => _selected.Text = LocalizationManager.GetLocalizedValue(_choices[_currentChoiceIndex].LocKey);

    protected override void OnCreated()
    {
        // Set directly and not through Select, so the starting choice raises no event.
        _currentChoiceIndex = _defaultChoiceIndex;
        UpdateText();
        _next.Click.AddListener(SelectNext);
        _previous.Click.AddListener(SelectPrevious);
    }

    private void Select(int index)
    {
        _currentChoiceIndex = index % _choices.Count;
        OnSelectionChanged(_choices[_currentChoiceIndex]);
        UpdateText();
    }

    public sealed partial class Choice
    {
        [Authored]
        public string Id { get; set; } = "";

        /// <summary>The localization key of its name.</summary>
        [Authored]
        public string LocKey { get; set; } = "";
    }
}
