using System.Text.Json.Nodes;
using Kelvar.ContentBuilder;

namespace Kelvar.Desktop.Commands;

/// <summary>The list of mail shows whole what comes with a gift: whoever collects all gifts at once never opens them.</summary>
internal sealed class GiftLetterCheck : IContentCheck
{
    /// <summary>The one of the services' own letters that brings nothing, and so waits to be opened.</summary>
    private const string OnlyRead = "mail_name_reset_text";

    public string What => "letters with gifts";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        var ofEvents = folder.Draft.Content.Calendar.Entries.Where(static entry => entry.Kind == nameof(ResourceMailEvent))
            .SelectMany(static entry => entry.Turns).Select(static turn => JsonNode.Parse(turn)?["d"]?.ToString()).ToHashSet();
        return
            from file in folder.FilesOf<TextKind>()
            from text in TextCheck.Read(file)
            where ofEvents.Contains(text.Key) || text.Key == MessageCenterLocalizationKey.PendingResourcesMailDescription || IsOfServices(text.Key)
            let excess = FindExcess(text.Value)
            where excess is not null
            select $"{file.Path}({Lines.Find(file.Text, $"\"{text.Key}\":")}): The text \"{text.Key}\" {excess}";
    }

    public static string? FindExcess(string text) => text.Length < MailboxItemModelBase.TrimMessage ? null
        : $"comes with a gift and has {text.Length} letters. The list shows only the beginning of {MailboxItemModelBase.TrimMessage} or more, and whoever collects all gifts at once never reads the rest. Shorten it.";

    private static bool IsOfServices(string key) =>
        key.StartsWith("mail_", StringComparison.Ordinal) && key.EndsWith("_text", StringComparison.Ordinal) && key != OnlyRead;
}
