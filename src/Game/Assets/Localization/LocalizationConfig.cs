using Kelvar.Engine;

namespace Kelvar;

/// <summary>Which files of texts there are, and how each language's are named.</summary>
public sealed partial class LocalizationConfig : Component
{
    [Authored]
    public List<Language> Languages { get; set; } = [];

    /// <summary>The prefixes of the main files. Where two have the same key, the earlier one is heard.</summary>
    [Authored]
    public List<string> Localizations { get; set; } = [];

    /// <summary>The prefix of the texts of the start and the errors.</summary>
    [Authored]
    public string CoreLocalization { get; set; } = "";

    /// <summary>The prefix of the texts of live events, which come from the server.</summary>
    [Authored]
    public string LiveOpsLocalization { get; set; } = "";

    /// <summary>A language that is not listed has the file without a suffix.</summary>
    public string GetFileName(string filePrefix, OmbrelNet.Framework.Language language) =>
        Languages.Find(entry => entry.Spoken == language) is { } listed ? $"{filePrefix}_{listed.Suffix}.json" : $"{filePrefix}.json";

    /// <summary>A language and the suffix of the files that it reads.</summary>
    public sealed partial class Language
    {
        [Authored]
        public OmbrelNet.Framework.Language Spoken { get; set; }

        [Authored]
        public string Suffix { get; set; } = "";
    }
}
