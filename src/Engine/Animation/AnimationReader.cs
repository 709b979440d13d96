/*
 * Turns the XML of an animation file into an AnimationController. A reader serves one file:
 * ReadController collects the parameters first, then reads the layers, with the root element
 * itself as the first one. Parameters, targets and states refer to each other by index, so the
 * lists must keep their order once something points into them. Faults in the content surface as a
 * TemplateFault at an element; TryRead turns those and XML errors into a ContentProblem, and Read
 * throws that problem as a UserErrorException.
 */
using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace Kelvar.Engine;

/// <summary>Reads an <see cref="AnimationController"/> from its file. The form is described in the engine's README.</summary>
public sealed class AnimationReader
{
    /// <summary>
    /// Attributes of a track that say how it runs. ReadTracks takes the remaining ones for
    /// properties to move.
    /// </summary>
    private static readonly string[] TrackSettings = ["on", "by", "every", "late"];

    /// <summary>Of objects, of pictures, of puppets, and of what flies from one place to another. A misspelt one would just rest.</summary>
    private static readonly string[] TrackProperties =
    [
        "place", "shift", "size", "scale", "rotation", "opacity", "tint", "active",
        "fill", "art",
        "turn", "side", "move", "stretch", "bend", "beat", "flight", "soar", "face", "effect",
        "progress",
    ];

    private static readonly string[] ParameterElements = ["trigger", "bool", "integer", "float"];

    private readonly string _source;
    /// <summary>
    /// A parameter's position here is the number that conditions and tracks store.
    /// </summary>
    private readonly List<AnimationParameter> _parameters = [];
    /// <summary>
    /// Grows while the layers are read. The controller is handed this very list before that, so a
    /// copy made at that point would still be empty.
    /// </summary>
    private readonly List<AnimationTarget> _targets = [];

    private AnimationReader(string source)
    {
        _source = source;
    }

    /// <param name="source">The file's name, for messages.</param>
    /// <exception cref="UserErrorException">The file is faulty. The message names file and line.</exception>
    public static AnimationController Read(string text, string source) =>
        TryRead(text, source, out var problem) ?? throw new UserErrorException(problem!.ToString());

    /// <summary>None when the file is faulty; the problem says where and what.</summary>
    public static AnimationController? TryRead(string text, string source, out ContentProblem? problem)
    {
        problem = null;
        try
        {
            // SetLineInfo keeps the line numbers on the elements, which messages about faults
            // need. A text without a root element already fails in Parse, so Root is not null
            // here.
            return new AnimationReader(source).ReadController(XDocument.Parse(text, LoadOptions.SetLineInfo).Root!);
        }
        catch (XmlException error)
        {
            problem = new ContentProblem(source, error.LineNumber, error.Message);
        }
        catch (TemplateFault error)
        {
            problem = new ContentProblem(source, error.Line, error.Message);
        }

        return null;
    }

    private AnimationController ReadController(XElement root)
    {
        Expect(root, "animation");
        // Parameters may stand anywhere in the file, but tracks and conditions look them up by
        // name, so they have to be known before any layer is read.
        foreach (var element in root.Elements().Where(element => ParameterElements.Contains(element.Name.LocalName)))
        {
            _parameters.Add(ReadParameter(element));
        }

        var extraLayers = root.Elements("layer").ToList();
        foreach (var element in root.Elements())
        {
            // States and transitions may stand right under the root because it doubles as the base
            // layer.
            Expect(element, [.. ParameterElements, "state", "go", "layer"]);
        }

        return new AnimationController
        {
            Name = Path.ChangeExtension(_source, null),
            Parameters = _parameters,
            Targets = _targets,
            Layers = [ReadLayer(root, "Base"), .. extraLayers.Select(layer => ReadLayer(layer, Text(layer, "name")))],
        };
    }

    private static AnimationParameter ReadParameter(XElement element)
    {
        Allow(element, "name", "value");
        var kind = element.Name.LocalName switch
        {
            "trigger" => AnimationParameterKind.Trigger,
            "bool" => AnimationParameterKind.Bool,
            "integer" => AnimationParameterKind.Integer,
            _ => AnimationParameterKind.Float,
        };
        // "true" gives 1 and "false" 0; any other text must be a number, and a missing value means
        // 0.
        return new AnimationParameter(Text(element, "name"), kind, Flag(element, "value") ?? Number(element, "value", 0));
    }

    private AnimationLayer ReadLayer(XElement element, string name)
    {
        Allow(element, "name", "additive");
        var states = element.Elements("state").ToList();
        if (states.Count == 0)
        {
            throw Fault(element, $"the layer \"{name}\" has no state. Add at least one; the first is where it starts.");
        }

        var names = states.Select(state => Text(state, "name")).ToList();
        // Transitions find their state by name, so a name may occur once in a layer. The message
        // points at the last of the doubles.
        if (names.GroupBy(state => state).FirstOrDefault(group => group.Count() > 1) is { } twice)
        {
            throw Fault(states[names.LastIndexOf(twice.Key)], $"the state \"{twice.Key}\" is there twice.");
        }

        // The tracks of all states come first, because each state needs a slot for what any state
        // of the layer moves. If one state moves targets 0 and 2 and another moves 1, the layer
        // has 0, 1, 2, and the first state's tracks are filled, null, filled.
        var tracks = states.Select(ReadTracks).ToList();
        var targets = tracks.SelectMany(state => state.Keys).Distinct().Order().ToList();
        return new AnimationLayer
        {
            Name = name,
            Additive = Flag(element, "additive") == 1,
            Targets = targets,
            FromAnyState = [.. element.Elements("go").Select(go => ReadTransition(go, names))],
            States = [.. states.Select((state, i) => ReadState(state, names, targets.Select(tracks[i].GetValueOrDefault)))],
        };
    }

    private AnimationState ReadState(XElement element, List<string> names, IEnumerable<AnimationTrack?> tracks)
    {
        Allow(element, "name", "duration", "speed", "loop");
        foreach (var child in element.Elements())
        {
            Expect(child, "track", "event", "go");
        }

        var aligned = tracks.ToArray();
        // The sort is stable: events at the same time stay in the order of the file.
        var events = element.Elements("event").Select(ReadEvent).OrderBy(found => found.Time).ToArray();
        // Tracks driven by a parameter don't count towards the length. The appended 0 keeps Max
        // from failing on a state with neither tracks nor events.
        var last = aligned.Where(track => track is { Parameter: < 0 }).Select(track => track!.Length)
            .Concat(events.Select(found => found.Time)).Append(0).Max();
        // With a track of 0.5 seconds and an event at 0.8 the state lasts 0.8 unless told
        // otherwise. A duration of 2 holds it longer, while 0.6 is a fault.
        var duration = Number(element, "duration", last);
        if (duration < last)
        {
            throw Fault(element, $"the state lasts {Show(duration)} seconds but has a key or event at {Show(last)}.");
        }

        // A state without length doesn't loop, even when the file asks for it.
        return new AnimationState
        {
            Name = Text(element, "name"),
            Duration = duration,
            Speed = Number(element, "speed", 1),
            Loop = Flag(element, "loop") == 1 && duration > 0,
            Tracks = aligned,
            Events = events,
            Transitions = [.. element.Elements("go").Select(go => ReadTransition(go, names))],
        };
    }

    private static AnimationEvent ReadEvent(XElement element)
    {
        Allow(element, "name", "at", "text");
        return new AnimationEvent(Text(element, "name"), Number(element, "at", 0), (string?)element.Attribute("text") ?? "");
    }

    /// <summary>Every attribute besides the part and the parameter is a property with its keys.</summary>
    private Dictionary<int, AnimationTrack> ReadTracks(XElement state)
    {
        var tracks = new Dictionary<int, AnimationTrack>();
        foreach (var element in state.Elements("track"))
        {
            Allow(element, [.. TrackSettings, .. TrackProperties]);
            var part = (string?)element.Attribute("on") ?? "";
            var (period, delay) = (Number(element, "every", 0), Number(element, "late", 0));
            // -1 marks a track without a parameter, which ReadState tests for when it works out
            // the duration.
            var parameter = element.Attribute("by") is { } by ? ParameterIndex(element, by.Value) : -1;
            foreach (var property in element.Attributes().Where(attribute => !TrackSettings.Contains(attribute.Name.LocalName)))
            {
                var target = TargetIndex(part, property.Name.LocalName);
                var track = Parse(element, () => AnimationTrack.Parse(property.Value, _targets[target], parameter, period, delay));
                // XML forbids the same attribute twice in one element, so a clash comes from two
                // track elements with the same part.
                if (!tracks.TryAdd(target, track))
                {
                    throw Fault(element, $"the state moves \"{property.Name}\" of \"{part}\" twice.");
                }
            }
        }

        return tracks;
    }

    private AnimationTransition ReadTransition(XElement element, List<string> states)
    {
        Allow(element, "to", "when", "at", "blend");
        // Only the states of the same layer are searched, so a transition cannot lead into another
        // layer.
        var to = states.IndexOf(Text(element, "to"));
        if (to < 0)
        {
            throw Fault(element, $"there is no state \"{Text(element, "to")}\". This layer has {string.Join(", ", states)}.");
        }

        // Conditions are separated by white space, so one condition must not contain any:
        // "count=2", not "count = 2".
        var conditions = ((string?)element.Attribute("when") ?? "").Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)
            .Select(text => ReadCondition(element, text)).ToArray();
        // Without conditions the transition waits for the end of the state; with them it may
        // happen at once. "at" overrides either.
        return new AnimationTransition(to, conditions, Number(element, "at", conditions.Length == 0 ? 1 : 0), Number(element, "blend", 0))
        {
            NeedsTrigger = conditions.Any(condition => _parameters[condition.Parameter].Kind == AnimationParameterKind.Trigger),
        };
    }

    /// <summary>One of "name", "!name", "name=2", "name!=2", "name&lt;2" and "name&gt;2".</summary>
    private AnimationCondition ReadCondition(XElement element, string text)
    {
        // The search starts at the second character, so that a leading "!" is read as a negation
        // and not as the start of "!=".
        var sign = text.IndexOfAny(['=', '<', '>', '!'], 1);
        if (sign < 0)
        {
            // A bare name holds when the value is not 0, a negated one when it is 0.
            var comparison = text[0] == '!' ? AnimationComparison.Equal : AnimationComparison.NotEqual;
            return new AnimationCondition(ParameterIndex(element, text.TrimStart('!')), comparison, 0);
        }

        // "!=" takes up two characters, the other signs one: in "count!=2" the sign is at 5 and
        // the number starts at 7.
        var value = Parse(element, () => AnimationCurve.ParseNumber(text[(sign + (text[sign] == '!' ? 2 : 1))..], text));
        return new AnimationCondition(ParameterIndex(element, text[..sign]), text[sign] switch
        {
            '=' => AnimationComparison.Equal,
            '!' => AnimationComparison.NotEqual,
            '<' => AnimationComparison.Less,
            _ => AnimationComparison.Greater,
        }, value);
    }

    private int ParameterIndex(XElement element, string name)
    {
        var index = _parameters.FindIndex(parameter => parameter.Name == name);
        return index >= 0 ? index : throw Fault(element, $"there is no parameter \"{name}\". Add it as <trigger>, <bool>, <integer> or <float>.");
    }

    /// <summary>
    /// Finds the index of a part's property or adds it at the end, so states and layers that move
    /// the same thing share one target.
    /// </summary>
    private int TargetIndex(string part, string property)
    {
        var index = _targets.FindIndex(target => target.Part == part && target.Property == property);
        if (index < 0)
        {
            index = _targets.Count;
            _targets.Add(new AnimationTarget(part, property));
        }

        return index;
    }

    private static string Text(XElement element, string name) =>
        (string?)element.Attribute(name) ?? throw Fault(element, $"<{element.Name}> needs the attribute \"{name}\".");

    /// <summary>
    /// Only a missing attribute gives the default; one that is no number is a fault.
    /// </summary>
    private static float Number(XElement element, string name, float otherwise) =>
        element.Attribute(name) is { } attribute ? Parse(element, () => AnimationCurve.ParseNumber(attribute.Value, name)) : otherwise;

    /// <summary>
    /// Null stands for a missing attribute as well as for other texts, which lets ReadParameter go
    /// on to try a number.
    /// </summary>
    private static float? Flag(XElement element, string name) => (string?)element.Attribute(name) switch
    {
        "true" => 1,
        "false" => 0,
        _ => null,
    };

    /// <summary>
    /// A FormatException knows nothing of the file, so it is rethrown as a fault at the element
    /// being read.
    /// </summary>
    private static T Parse<T>(XElement element, Func<T> parse)
    {
        try
        {
            return parse();
        }
        catch (FormatException error)
        {
            throw Fault(element, error.Message);
        }
    }

    private static void Expect(XElement element, params string[] names)
    {
        if (!names.Contains(element.Name.LocalName))
        {
            throw Fault(element, $"<{element.Name}> does not belong here. Expected: {string.Join(", ", names)}.");
        }
    }

    private static void Allow(XElement element, params string[] attributes)
    {
        if (element.Attributes().FirstOrDefault(attribute => !attributes.Contains(attribute.Name.LocalName)) is { } stray)
        {
            throw Fault(element, $"<{element.Name}> has no attribute \"{stray.Name}\". Expected: {string.Join(", ", attributes)}.");
        }
    }

    private static TemplateFault Fault(XElement element, string message) => new(element, message);

    /// <summary>
    /// Numbers in messages look as they do in the file, with a point, whatever the language of the
    /// machine.
    /// </summary>
    private static string Show(float number) => number.ToString(CultureInfo.InvariantCulture);
}
