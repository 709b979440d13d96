/*
 * Writes values to JSON with the schema built from the Pirro attributes, reads them back and
 * checks what is refused. Most tests use the static Provider, which knows only the types listed in
 * it; the token test takes its provider from SerializerRegistry. The types at the end exist for
 * these tests, and some are wrong on purpose. Their attributes set the names and numbers that the
 * expected texts and errors rely on.
 */
using System.Collections.ObjectModel;
using System.ComponentModel;
using System.Text;
using System.Text.Json;
using Ombrel.Pirro.Serialization;
using Ombrel.Support;
using OmbrelNet.Framework;

[assembly: PirroNamespace(9, "test")]

namespace Kelvar.Platform.Tests.Serialization;

public sealed class SchemaTests
{
    /// <summary>
    /// Building it succeeds although Twice and Mood.Secret cannot be written. Their errors come
    /// only on use, so they do not disturb the other tests.
    /// </summary>
    private static readonly SerializerProvider Provider = new(
    [
        typeof(PirroAccessToken), typeof(PirroAccessTokenFields), typeof(PirroKind), typeof(PirroVoid),
        typeof(Shape), typeof(Circle), typeof(Square), typeof(Mood), typeof(Drawing), typeof(Twice),
    ]);

    [Fact]
    public async Task A_token_is_read_back_as_it_was_written()
    {
        var token = new PirroAccessToken(true, MakeFields("game", new HashSet<string> { "a", "b" }));
        var provider = await SerializerRegistry.GetProviderAsync();

        var text = SchemaJson.Write(provider, token);

        // Equality goes by content, sets and dictionaries included, since reading creates new
        // collections. The hash code has to agree with that.
        Assert.Equal(token, SchemaJson.Read<PirroAccessToken>(provider, text));
        Assert.Equal(token.GetHashCode(), SchemaJson.Read<PirroAccessToken>(provider, text).GetHashCode());
        Assert.StartsWith("""{"bypass":true,"fields":{"g":"game",""", Encoding.UTF8.GetString(text));
        Assert.DoesNotContain("\"cl\"", Encoding.UTF8.GetString(text));
    }

    /// <summary>
    /// A key has one to ten characters, starts with a letter and has no capitals. The line break at
    /// the end is tested because a pattern closed with $ would let it through.
    /// </summary>
    [Theory]
    [InlineData("", false)]
    [InlineData("a1", true)]
    [InlineData("abcdefghij", true)]
    [InlineData("abcdefghijk", false)]
    [InlineData("1a", false)]
    [InlineData("aB", false)]
    [InlineData("a\n", false)]
    public void Keys_of_games_are_checked(string key, bool valid)
    {
        if (valid)
        {
            Assert.Equal(key, MakeFields(key, new HashSet<string>()).GameKey);
        }
        else
        {
            Assert.Throws<ArgumentOutOfRangeException>("gameKey", () => MakeFields(key, new HashSet<string>()));
        }
    }

    [Fact]
    public void Every_kind_of_field_survives()
    {
        // Covers a union, a nested collection, an enum, an optional field without and one with a
        // value, a default, a list of mixed types and bytes.
        var drawing = new Drawing(
            [new Circle(2), new Square(3)],
            new SortedDictionary<string, IReadOnlyList<int>> { ["a"] = [1, 2] },
            Mood.Happy,
            null,
            7,
            5,
            new ReadOnlyCollection<object>([1, "text", new PirroKind("value", "id")]),
            new ReadOnlyArray<byte>([1, 2, 3], copy: false));

        var text = SchemaJson.Write(Provider, drawing);
        var read = SchemaJson.Read<Drawing>(Provider, text);

        // Compared field by field, because a record compares its collections by reference and the
        // two drawings would never be equal as a whole.
        Assert.Equal(drawing.Shapes, read.Shapes);
        Assert.Equal(drawing.Numbers["a"], read.Numbers["a"]);
        Assert.Equal((Mood.Happy, null, 7, 5), (read.Mood, read.Note, read.Weight, read.Size));
        Assert.Equal(drawing.Things, read.Things);
        Assert.Equal(drawing.Data, read.Data);
        // Size equals its default of 5, so it is not written, and reading puts the 5 back.
        Assert.DoesNotContain("size", Encoding.UTF8.GetString(text));
    }

    /// <summary>
    /// The second text has everything that is needed; its unknown field is skipped together with
    /// the array in it.
    /// </summary>
    [Theory]
    [InlineData("""{"val":"a"}""", "Missing value for non-optional field \"Ombrel.Pirro.Serialization.PirroKind.Id\".")]
    [InlineData("""{"val":"a","id":"b","later":[1]}""", null)]
    public void What_is_missing_is_named_and_what_is_unknown_skipped(string text, string? message)
    {
        var failure = Record.Exception(() => SchemaJson.Read<PirroKind>(Provider, Encoding.UTF8.GetBytes(text)));

        Assert.Equal(message, failure?.Message);
    }

    [Fact]
    public void What_the_schema_does_not_know_is_refused()
    {
        Assert.Throws<KeyNotFoundException>(() => SchemaJson.Write(Provider, new int[1]));
        // The type is known, but this value has no PirroEnum.
        Assert.Throws<KeyNotFoundException>(() => SchemaJson.Write(Provider, Mood.Secret));
        Assert.Throws<KeyNotFoundException>(() => SchemaJson.Write(Provider, new Twice(1, 2)));
        // The list itself is accepted; the null in it is what fails.
        Assert.Throws<ArgumentNullException>(() => SchemaJson.Write(Provider, new List<Shape> { null! }));
        // No type has this name, while the int in the next check is known but is not a Shape. The
        // two mistakes give different exceptions.
        Assert.Throws<JsonException>(() => SchemaJson.Read<Shape>(Provider, """{"test:Triangle":{}}"""u8.ToArray()));
        Assert.Throws<InvalidOperationException>(() => SchemaJson.Read<Shape>(Provider, """{":int":1}"""u8.ToArray()));
    }

    /// <summary>
    /// The Guid is new on each call, so two results are never equal and a test has to keep the one
    /// it wrote.
    /// </summary>
    private static PirroAccessTokenFields MakeFields(string gameKey, IReadOnlySet<string> claims) => new(
        gameKey, "live", 12, Guid.NewGuid(), 1, 2, 3, claims, new Dictionary<string, long>(), new Dictionary<string, string> { ["x"] = "y" });

    /// <summary>
    /// Has no number or name of its own. In JSON a shape is marked with the name of its concrete
    /// type, after the prefix "test:" from the assembly attribute.
    /// </summary>
    [PirroUnion]
    public abstract record Shape;

    [PirroType(1, "Circle")]
    public sealed record Circle([property: PirroField(0, "radius")] int Radius) : Shape;

    [PirroType(2, "Square")]
    public sealed record Square([property: PirroField(3, "side")] int Side) : Shape;

    [PirroType(3, "Mood")]
    public enum Mood
    {
        [PirroEnum(0, "happy")]
        Happy,
        Secret,
    }

    /// <summary>
    /// The numbers of the fields may have gaps, as between 2 and 5. A field may be missing from the
    /// JSON if it is optional or, like Size, has a default.
    /// </summary>
    [PirroType(4, "Drawing")]
    public sealed record Drawing(
        [property: PirroField(0, "shapes")] IReadOnlyList<Shape> Shapes,
        [property: PirroField(1, "numbers")] SortedDictionary<string, IReadOnlyList<int>> Numbers,
        [property: PirroField(2, "mood")] Mood Mood,
        [property: PirroField(5, "note", optional: true)] string? Note,
        [property: PirroField(6, "weight", optional: true)] int? Weight,
        [property: PirroField(7, "size")][property: DefaultValue(5)] int Size,
        [property: PirroField(8, "things")] ReadOnlyCollection<object> Things,
        [property: PirroField(9, "data")] ReadOnlyArray<byte> Data);

    /// <summary>
    /// Both fields carry the number 0, which is why writing it is refused.
    /// </summary>
    [PirroType(5, "Twice")]
    public sealed record Twice([property: PirroField(0, "a")] int First, [property: PirroField(0, "b")] int Second);
}
