using System.Text;

namespace Ombrel.Assets;

/// <summary>What the asset server tells about a file, as one text.</summary>
public static class MetadataHelper
{
    /// <summary>Entries such as "a=1;b=2", in which a backslash takes the meaning from the character after it.</summary>
    public static IReadOnlyDictionary<string, string> ConvertStringToUntyped(string? text)
    {
        var metadata = new SortedDictionary<string, string>(StringComparer.Ordinal);
        var key = new StringBuilder();
        var value = new StringBuilder();
        var current = key;
        for (var i = 0; i < text?.Length && text != "*"; i++)
        {
            switch (text[i])
            {
                case ';':
                    Store();
                    break;
                case '=' when current == key:
                    current = value;
                    break;
                case '\\' when i + 1 < text.Length:
                    current.Append(text[++i]);
                    break;
                case '\\':
                    break;
                default:
                    current.Append(text[i]);
                    break;
            }
        }

        Store();
        return metadata;

        void Store()
        {
            if (key.Length > 0)
            {
                metadata[key.ToString()] = value.ToString();
            }

            key.Clear();
            value.Clear();
            current = key;
        }
    }
}
