namespace OmbrelNet.Localization;

/// <summary>Answers for the texts of several loaded files.</summary>
public interface ILocalizationAccessor
{
    /// <summary>Every key that has a text, once.</summary>
    IEnumerable<string> Keys { get; }

    /// <summary>The file that was loaded under that id.</summary>
    Localization this[int id] { get; }

    bool ContainsKey(string key);

    /// <summary>The text of the key, or the key in square brackets.</summary>
    string GetLocalizedValue(string key);
}
