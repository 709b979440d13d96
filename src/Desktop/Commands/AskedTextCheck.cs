/*
 * Searches templates and compiled code for the keys of texts, and reports those that no text file
 * has. In templates the keys follow "loc:"; in code they are strings that a method loads right
 * before a call to one of the types in Texts. Templates are also searched for words written out
 * instead of named by key, and for tabs that share their first text. The four queries run only
 * when the joined result is read.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Kelvar.ContentBuilder;
using OmbrelNet.Localization;
using Localization = Social.Localization;

namespace Kelvar.Desktop.Commands;

/// <summary>The texts that templates and the game's code name are there. Otherwise players would read the key.</summary>
internal sealed partial class AskedTextCheck : IContentCheck
{
    /// <summary>
    /// The IL instructions ldstr and call. Each is one byte, followed by a token of four bytes.
    /// </summary>
    private const byte LoadText = 0x72;
    private const byte Call = 0x28;
    private const int TokenSize = 4;

    /// <summary>The first byte of a text's token, in memory the last.</summary>
    private const byte TextToken = 0x70;

    /// <summary>
    /// DeclaredOnly keeps inherited methods from being read again with each derived type.
    /// </summary>
    private const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    private static readonly Type[] Texts = [typeof(Localization), typeof(LocalizationManager)];

    /// <summary>
    /// Parts of paths with forward slashes; backslashes are replaced before the comparison.
    /// </summary>
    private static readonly string[] ForDevelopers = ["/gallery/", "/battle/logs/"];

    private static readonly string[] SameEverywhere = ["Kelvar", "Logs"];

    public string What => "texts that the program shows";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        var texts = TextKind.KeysOf(folder.FilesOf<TextKind>());
        var inTemplates =
            from file in folder.FilesOf<TemplateKind>()
            from Match name in InTemplate().Matches(file.Text)
            where !texts.Contains(name.Groups[1].Value)
            select $"{file.Path}({Lines.Find(file.Text, name.Value)}): The text \"{name.Groups[1].Value}\" is missing. Check its name, or add it to a file of content/texts.";
        var untranslated =
            from file in folder.FilesOf<TemplateKind>()
            where !Array.Exists(ForDevelopers, folder => file.Path.Replace('\\', '/').Contains(folder))
            from Match text in Written().Matches(file.Text)
            where !SameEverywhere.Contains(text.Groups[1].Value)
            select $"{file.Path}({Lines.Find(file.Text, text.Value)}): \"{text.Groups[1].Value}\" would be the same in every language. Add it to content/texts, and name it by a LocalizedText.";
        // Lambdas may lie in nested types that the compiler makes, so the message names the type
        // around them.
        var inCode =
            from type in typeof(Localization).Assembly.GetTypes()
            from method in type.GetMethods(Own).Cast<MethodBase>().Concat(type.GetConstructors(Own))
            from key in NamedIn(method)
            where key.Length > 0 && !texts.Contains(key)
            select $"{folder.Path}/texts: The text \"{key}\" is missing, which {(type.DeclaringType ?? type).Name} shows. Add it to one of the files there.";
        // The plain search for Tab" comes first and spares most files the slower pattern.
        var doubled =
            from file in folder.FilesOf<TemplateKind>()
            where file.Text.Contains("Tab\"")
            from tabs in Tabs().Matches(file.Text).GroupBy(static tab => tab.Groups[1].Value)
            where tabs.Skip(1).Any()
            select $"{file.Path}({Lines.Find(file.Text, tabs.Last().Value)}): Two tabs are called \"{tabs.Key}\". Check the text of both.";
        return inTemplates.Concat(doubled).Concat(untranslated).Concat(inCode).Distinct();
    }

    /// <summary>What a method loads and hands over at once.</summary>
    private static IEnumerable<string> NamedIn(MethodBase method)
    {
        // Abstract methods have no body and give no bytes.
        var code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        // Load and call take 10 bytes together, so the last start is 10 before the end. It moves
        // byte by byte, not by instruction, and may thus start inside an operand; the tests below
        // sort that out.
        for (var at = 0; at + 2 + (2 * TokenSize) <= code.Length; at++)
        {
            var call = at + 1 + TokenSize;
            if (code[at] == LoadText && code[at + TokenSize] == TextToken && code[call] == Call && IsText(method, BitConverter.ToInt32(code, call + 1)))
            {
                yield return method.Module.ResolveString(BitConverter.ToInt32(code, at + 1));
            }
        }
    }

    private static bool IsText(MethodBase caller, int token)
    {
        try
        {
            // The token may speak of type parameters of the caller, which can be resolved only
            // with its generic arguments.
            var called = caller.Module.ResolveMethod(token, caller.DeclaringType?.GetGenericArguments(), caller.IsGenericMethod ? caller.GetGenericArguments() : null);
            // With more parameters, the string loaded last need not be the key.
            return Texts.Contains(called?.DeclaringType) && called!.GetParameters().Length == 1;
        }
        catch (ArgumentException)
        {
            // These bytes were something else.
            return false;
        }
    }

    /// <summary>
    /// Two letters in a row are needed after the first character: "Yes" is found, "+10" is not.
    /// Values that begin with "#" are left out.
    /// </summary>
    [GeneratedRegex(@"\stext=""([^""#][^""]*\p{L}{2}[^""]*)""")]
    private static partial Regex Written();

    /// <summary>A tab and its first text.</summary>
    [GeneratedRegex(@"template=""\w*Tab""(?:(?!</use>).)*?loc:(\w+)", RegexOptions.Singleline)]
    private static partial Regex Tabs();

    [GeneratedRegex(@"loc:(\w+)")]
    private static partial Regex InTemplate();
}
