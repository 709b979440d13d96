/*
 * Searches effects, animations and templates for sizes, scales, opacities and times that would
 * leave something unseen or cover everything else. FindMistakes runs all checks and joins their
 * results. Simple ones match patterns in the raw text, which also gives them the line to name.
 * Those that follow an animation from one state to the next parse it as XML, and those for
 * particles read the effect as JSON through NamedAssetCheck. The patterns at the end rely on how
 * attributes are written, so a change of that format has to be made there as well.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Look;
using Kelvar.Engine;

namespace Kelvar.Desktop.Commands;

/// <summary>What is drawn can be seen, and leaves something of the rest in sight.</summary>
internal sealed partial class VisibilityCheck : IContentCheck
{
    /// <summary>Of what moves. Lightning grows to seven times its length.</summary>
    private const int LargestScale = 30;

    /// <summary>The width of the stage.</summary>
    private const int LargestParticle = 1152;

    /// <summary>
    /// Both this and the largest size are themselves allowed.
    /// </summary>
    private const int SmallestParticle = 8;

    /// <summary>Of the next in all effects.</summary>
    private const int MostTimesTheNext = 3;

    /// <summary>Of what moves with it.</summary>
    private const int MostTimesAsLong = 15;

    /// <summary>Of a line of text, compared with its height.</summary>
    private const double LeastWidth = 0.75;

    /// <summary>Of a scale, from one state to the next.</summary>
    private const double LargestLeap = 0.2;

    public string What => "sizes and opacity";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        // Each effect is judged by itself here, and FindOdd compares them with each other later.
        var unseen =
            from file in folder.FilesOf<EffectKind>()
            from mistake in CheckParticles(file)
            select mistake;

        // Exactly 30 still passes. Numbers are read with the invariant culture, here and below,
        // because the files have a decimal point whatever the language of the machine.
        var huge =
            from file in folder.FilesOf<AnimationKind>()
            from Match scale in Scale().Matches(file.Text)
            where double.Parse(scale.Groups[1].Value, CultureInfo.InvariantCulture) > LargestScale
            select $"{file.Path}({Lines.Find(file.Text, scale.Value)}): At a scale of {scale.Groups[1].Value} it would cover everything. Check it.";

        // One pattern serves both kinds of file, as it takes the XML form opacity="0:0 0.3:0" and
        // the JSON form "opacity": "0:0 0.3:0".
        var invisible =
            from file in folder.FilesOf<AnimationKind>().Concat(folder.FilesOf<EffectKind>())
            from Match opacity in NoOpacity().Matches(file.Text)
            select $"{file.Path}({Lines.Find(file.Text, opacity.Value)}): With an opacity of 0 at all times it is never seen. Check it.";

        var flat =
            from file in folder.FilesOf<TemplateKind>()
            from Match picture in Flat().Matches(file.Text)
            select $"{file.Path}({Lines.Find(file.Text, picture.Value)}): A width or height of 0 leaves nothing to see. Check the size.";

        // A label 60 high has to be at least 45 wide. A width of 0 is passed over.
        var narrow =
            from file in folder.FilesOf<TemplateKind>()
            from Match label in SizedLabel().Matches(file.Text)
            let size = (Width: double.Parse(label.Groups[1].Value, CultureInfo.InvariantCulture), Height: double.Parse(label.Groups[2].Value, CultureInfo.InvariantCulture))
            where size.Width > 0 && size.Width < LeastWidth * size.Height
            select $"{file.Path}({Lines.Find(file.Text, label.Value)}): Nothing can be read in a width of {size.Width} and a height of {size.Height}. Check the size.";

        // The sign does not matter, only the distance: a label is reported once it is a whole
        // stage width or height away from its origin.
        var outside =
            from file in folder.FilesOf<TemplateKind>()
            from Match label in PlacedLabel().Matches(file.Text)
            where Math.Abs(double.Parse(label.Groups[1].Value, CultureInfo.InvariantCulture)) >= StageSpace.Size.X || Math.Abs(double.Parse(label.Groups[2].Value, CultureInfo.InvariantCulture)) >= StageSpace.Size.Y
            select $"{file.Path}({Lines.Find(file.Text, label.Value)}): At {label.Groups[1].Value} {label.Groups[2].Value} the text lies beside the screen, which is {StageSpace.Size.X} by {StageSpace.Size.Y} units. Check its place.";

        // Compares the latest end in a state with the one before it. With ends at 0.2, 0.5 and 8
        // seconds, 8 is above 15 times 0.5 and is reported. Ends at 0 are dropped, as any time
        // would be too long beside them, and a state with a single end has nothing to be compared
        // with.
        var slow =
            from file in folder.FilesOf<AnimationKind>()
            from Match state in State().Matches(file.Text)
            let ends = Moments().Matches(state.Value).Select(static moment => (moment.Value, End: double.Parse(moment.Groups[1].Value, CultureInfo.InvariantCulture))).Where(static moment => moment.End > 0).OrderBy(static moment => moment.End).ToList()
            where ends.Count > 1 && ends[^1].End > MostTimesAsLong * ends[^2].End
            select $"{file.Path}({Lines.Find(file.Text, ends[^1].Value)}): It goes on for {ends[^1].End} seconds, and all else in this state for {ends[^2].End}. Check the times.";

        // FindLeaps and FindBackward follow the same steps between states, one for scales and one
        // for opacities.
        var leaping =
            from file in folder.FilesOf<AnimationKind>()
            from mistake in FindLeaps(file)
            select mistake;

        // The list is built at once, so all checks have run when this returns. FindOdd gets all
        // effects together, because it sets the largest number of a field against the next largest
        // among them: 10 beside 3 is reported, 9 beside 3 is not.
        return [.. unseen, .. leaping, .. huge, .. invisible, .. flat, .. narrow, .. outside, .. slow, .. folder.FilesOf<AnimationKind>().SelectMany(FindBackward), .. FindOdd(folder.FilesOf<EffectKind>())];
    }

    /// <summary>What fades the wrong way round: it is gone at the end of a state, and there at once when the next begins, or the other way.</summary>
    private static IEnumerable<string> FindBackward(SourceFile animation)
    {
        // Without SetLineInfo the message would have no line number. Steps with a "blend" are left
        // out, and several steps to the same state count once. Only a full change is reported: a
        // part that ends at 0 and begins the next state at 1 is, one that begins at 0.9 is not.
        var states = XDocument.Parse(animation.Text, LoadOptions.SetLineInfo).Descendants("state").ToList();
        return
            from state in states
            from step in state.Elements("go").Where(static step => step.Attribute("blend") is null).Select(static step => step.Attribute("to")?.Value).Distinct()
            from next in states.Where(other => other.Attribute("name")?.Value == step)
            from faded in MomentsOf(state, "opacity")
            from other in MomentsOf(next, "opacity")
            where other.Part == faded.Part && Math.Abs(other.Begin - faded.End) >= 1
            select $"{animation.Path}({((IXmlLineInfo)faded.Track).LineNumber}): \"{faded.Part}\" has an opacity of {faded.End} when {state.Attribute("name")?.Value} ends, and of {other.Begin} when {step} begins. Check which way it fades.";
    }

    /// <summary>What has another size when a state ends than when the next begins.</summary>
    private static IEnumerable<string> FindLeaps(SourceFile animation)
    {
        // The line information is needed for the message here too. A part that ends at a scale of
        // 1.5 and begins the next state at 1 is reported, while one that ends at 1.1 lies within
        // the allowed leap. A part that has no scale in one of the two states is not compared.
        var states = XDocument.Parse(animation.Text, LoadOptions.SetLineInfo).Descendants("state").ToList();
        return
            from state in states
            from step in state.Elements("go").Where(static step => step.Attribute("blend") is null).Select(static step => step.Attribute("to")?.Value).Distinct()
            from next in states.Where(other => other.Attribute("name")?.Value == step)
            from grown in MomentsOf(state, "scale")
            from other in MomentsOf(next, "scale")
            where other.Part == grown.Part && Math.Abs(other.Begin - grown.End) > LargestLeap
            select $"{animation.Path}({((IXmlLineInfo)grown.Track).LineNumber}): \"{grown.Part}\" has a scale of {grown.End} when {state.Attribute("name")?.Value} ends, and of {other.Begin} when {step} begins. Check both.";
    }

    /// <summary>
    /// Gives the first and the last value of each track: "0:1 0.3:0:Out" begins at 1 and ends at 0.
    /// Of a pair such as "0.2:1,2" only the first number counts. Tracks with a "by" and those
    /// without the wanted attribute are left out. The part is null for a track without "on", and
    /// two such tracks count as the same part.
    /// </summary>
    private static IEnumerable<(XElement Track, string? Part, double Begin, double End)> MomentsOf(XElement state, string value) =>
        from track in state.Elements("track")
        where track.Attribute("by") is null
        let moments = Moment().Matches(track.Attribute(value)?.Value ?? "").Select(static moment => double.Parse(moment.Groups[1].Value, CultureInfo.InvariantCulture)).ToList()
        where moments.Count > 0
        select (track, track.Attribute("on")?.Value, moments[0], moments[^1]);

    /// <summary>Numbers of an effect that are far above those of all others.</summary>
    private static IEnumerable<string> FindOdd(List<SourceFile> effects) =>
        from file in effects
        from field in NamedAssetCheck.Read(file)?.AsObject() ?? []
        where field.Value?.GetValueKind() == JsonValueKind.Number || (field.Value is JsonArray range && range.All(static end => end?.GetValueKind() == JsonValueKind.Number))
        group (File: file, Most: MostOf(field.Value) ?? 0) by field.Key into alike
        let sorted = alike.OrderByDescending(static number => number.Most).ToList()
        where sorted.Count > 1 && sorted[0].Most > MostTimesTheNext * sorted[1].Most && sorted[1].Most > 0
        select NamedAssetCheck.Tell(sorted[0].File, alike.Key, $"It goes up to {sorted[0].Most}, and in all other effects to {sorted[1].Most} at most");

    /// <summary>
    /// Judges a single effect by the largest number of each field, since a range that reaches high
    /// enough shows at least some particles.
    /// </summary>
    private static IEnumerable<string> CheckParticles(SourceFile file)
    {
        var effect = NamedAssetCheck.Read(file);
        // One of the two is enough, and a missing field counts as 0.
        if ((MostOf(effect?["burst"]) ?? 0) <= 0 && (MostOf(effect?["rate"]) ?? 0) <= 0)
        {
            yield return NamedAssetCheck.Tell(file, "burst", "Without a \"burst\" or a \"rate\" above 0 nothing flies");
        }

        // A missing "life" gives null, which compares as false, so only a written value of 0 or
        // less is reported.
        if (MostOf(effect?["life"]) <= 0)
        {
            yield return NamedAssetCheck.Tell(file, "life", "Particles that live for 0 seconds are never seen");
        }

        // Null matches neither bound, so an effect without a "size" passes.
        if (MostOf(effect?["size"]) is < SmallestParticle or > LargestParticle)
        {
            yield return NamedAssetCheck.Tell(file, "size", $"Particles are {SmallestParticle} to {LargestParticle} units wide");
        }
    }

    /// <summary>
    /// The upper end of a range, as 12 for [4, 12], or the number itself where there is only one.
    /// Null for a missing field or an empty range. GetValue throws on a text, which is why FindOdd
    /// looks at the kind of value before it calls this.
    /// </summary>
    private static double? MostOf(JsonNode? range) => range is JsonArray ends ? ends.Max(static end => end?.GetValue<double>()) : range?.GetValue<double>();

    /// <summary>A moment of a scale, such as "0.3:1.2,1.2:Out".</summary>
    [GeneratedRegex("(?<=\\bscale=\"[^\"]*):(\\d+(?:\\.\\d+)?)(?=[,\\s:\"])")]
    private static partial Regex Scale();

    /// <summary>A moment of an opacity, such as "0.2:1:Out", or of a scale, such as "0.2:1,1:Out".</summary>
    [GeneratedRegex(@"[\d.]+:([\d.]+)(,[\d.]+)?(:\w+)?")]
    private static partial Regex Moment();

    /// <summary>One that takes no size from what it lies in, and has one line.</summary>
    [GeneratedRegex(@"<label\s(?![^>]*\s(?:anchor=""[^"" ]+ [^"" ]+ |wrap=""true))[^>]*\ssize=""([\d.]+) ([\d.]+)""")]
    private static partial Regex SizedLabel();

    /// <summary>
    /// Takes a minus sign, as places may lie on either side of the origin. An "at" that is not made
    /// of exactly two numbers does not match.
    /// </summary>
    [GeneratedRegex(@"<label\b[^>]*\sat=""(-?[\d.]+) (-?[\d.]+)""")]
    private static partial Regex PlacedLabel();

    /// <summary>
    /// Singleline lets the dot run over line breaks, and the lazy star stops at the first closing
    /// tag, so that the times of one state do not mix with those of the next.
    /// </summary>
    [GeneratedRegex("<state .*?</state>", RegexOptions.Singleline)]
    private static partial Regex State();

    /// <summary>The last moment of what changes, as in "0:1 0.3:0:Out".</summary>
    [GeneratedRegex(@"=""[\d.]+:[^""]*?\b([\d.]+):[^\s""]*""")]
    private static partial Regex Moments();

    /// <summary>Two moments or more, all of them at 0, as in "0:0 0.3:0:Out".</summary>
    [GeneratedRegex(@"\bopacity""?[=:]\s*""([\d.]+:0(:\w+)?\s*){2,}""")]
    private static partial Regex NoOpacity();

    /// <summary>A picture at a place of its own that takes no size from what it lies in.</summary>
    [GeneratedRegex(@"<picture\s(?=[^>]*\sat="")(?![^>]*\sanchor=""[^"" ]+ [^"" ]+ )[^>]*\ssize=""(0 [\d.]+|[\d.]+ 0)""")]
    private static partial Regex Flat();
}
