/*
 * Fills a dropdown from a definition and reports the choice by index, text or callback. Show
 * stores the definition, and ResetState rebuilds the options and the initial choice from it. A
 * reset therefore returns to the last definition shown, not to an empty list, but drops all
 * listeners.
 */
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>One choice out of a list, or none yet.</summary>
public sealed partial class DropdownComponentBlock : ComponentBlockBase
{
    private const int NoSelection = -1;

    [Authored] private Dropdown _dropdown;

    /// <summary>The caption while nothing is chosen and no other text was given for that.</summary>
    [Authored] private string _defaultText = "";

    /// <summary>
    /// Starts non-null because a reset can come before the first Show; that gives no options and no
    /// choice.
    /// </summary>
    private DropdownDefinition _definition = new();

    public int SelectionIndex => _dropdown.Value;

    /// <summary>Empty while nothing is chosen.</summary>
    public string SelectionText => GetText(SelectionIndex);

    public bool Interactable
    {
        get => _dropdown.Interactable;
        set => _dropdown.Interactable = value;
    }

    public void Show(DropdownDefinition definition)
    {
        _definition = definition;
        // Must follow the assignment, which it reads, and precede AddListener, since it removes
        // all listeners.
        ResetState();
        if (definition.SelectionCallback != null)
        {
            AddListener(definition.SelectionCallback);
        }

        Show();
    }

    public override void ResetState()
    {
        _dropdown.Changed.RemoveAllListeners();
        // A key list that isn't null wins even when empty; with neither list there are no options.
        _dropdown.Options = [.. _definition.OptionsLocalizationKey?.Select(LocalizationManager.GetLocalizedValue) ?? _definition.OptionsText ?? []];
        if (_definition.DefaultSelection == NoSelection)
        {
            SetDefaultOption();
        }
        else
        {
            // Caps the index at the last option: with three options, a default of 5 selects 2.
            _dropdown.SetSilently(Math.Min(_definition.DefaultSelection, _dropdown.Options.Count - 1));
        }
    }

    /// <summary>Back to no choice, without telling anybody.</summary>
    public void SetDefaultOption()
    {
        _dropdown.SetSilently(NoSelection);
        SetText(string.IsNullOrEmpty(_definition.DefaultOptionLocalizationKey)
            ? _defaultText
            : LocalizationManager.GetLocalizedValue(_definition.DefaultOptionLocalizationKey));
    }

    /// <summary>
    /// An index out of range, such as -1 for no choice, gives an empty string.
    /// </summary>
    public string GetText(int index) => _dropdown.Options.ElementAtOrDefault(index) ?? "";

    /// <summary>
    /// Changes only the caption; SelectionIndex and SelectionText stay as they were.
    /// </summary>
    public void SetText(string text) => _dropdown.Caption.Text = text;

    public void SetText(object? o) => SetText(Numbers.Write($"{o}"));

    public void SetLocalizedText(string key) => SetText(LocalizationManager.GetLocalizedValue(key));

    public void AddListener(Action<int> listener) => _dropdown.Changed.AddListener(listener);

    /// <summary>What there is to choose from. The keys win over the texts.</summary>
    public sealed record DropdownDefinition(
        IReadOnlyList<string>? OptionsText = null,
        IReadOnlyList<string>? OptionsLocalizationKey = null,
        string? DefaultOptionLocalizationKey = null,
        int DefaultSelection = NoSelection,
        Action<int>? SelectionCallback = null);
}
