using System.Text.RegularExpressions;
using Kelvar.Engine;

namespace OmbrelNet.Localization;

/// <summary>
/// A text with localization keys, written "loc:key", and variables, written "${name}". It hands the finished text to the
/// <see cref="ILocalizable"/> on its object, again whenever other texts are loaded.
/// </summary>
public sealed partial class DynamicText : Component
{
    private readonly Dictionary<string, string> _variableData = [];
    private bool _isOutdated;

    [Authored]
    public string Text { get; set; } = "";

    /// <summary>The names of all variables in the text, in their order.</summary>
    public static List<string> GetVariablesFromString(string text) => [.. VarRegex().Matches(text).Select(static match => match.Groups[1].Value)];

    public void SetVariable(string key, string value) => _variableData[key] = value;

    public void RemoveVariable(string key) => _variableData.Remove(key);

    public string GetVariableValue(string key) => _variableData.TryGetValue(key, out var value) ? value : $"[{key}]";

    public void UpdateText() => GetComponent<ILocalizable>()?.UpdateText(Parse());

    protected override void OnEnabled()
    {
        LocalizationManager.Updated += OnTextsChanged;
        UpdateText();
    }

    protected override void OnDisabled() => LocalizationManager.Updated -= OnTextsChanged;

    /// <summary>Waits for the frame, so that texts which are exchanged one file after the other never show a gap.</summary>
    protected override void OnFrame()
    {
        if (_isOutdated)
        {
            _isOutdated = false;
            UpdateText();
        }
    }

    [GeneratedRegex(@"loc:(\w+)")]
    private static partial Regex LocRegex();

    [GeneratedRegex(@"\${(\w+)}")]
    private static partial Regex VarRegex();

    private void OnTextsChanged() => _isOutdated = true;

    private string Parse()
    {
        var localized = LocRegex().Replace(Text, static match => LocalizationManager.GetLocalizedValue(match.Groups[1].Value));
        return VarRegex().Replace(localized, match => GetVariableValue(match.Groups[1].Value));
    }
}
