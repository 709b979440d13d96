/*
 * Checks how marked-up text is measured, broken into lines, shrunk and cut, by reading the results
 * of TextLayout.Of. Many tests compare two layouts with each other, so they hold whatever the
 * widths of the letters; others give a box in plain numbers and therefore depend on the fonts in
 * use. Set lays a text out without a box, and WidthIn does the same in a chosen font family.
 * Typography.Current is read as soon as the class is first used, so it must be able to give styles
 * by then.
 */
using System.Numerics;

namespace Kelvar.Engine.Tests;

public sealed class TextTests
{
    /// <summary>
    /// The rows below rest on its size being 36: 1.5em comes to 54 and +10 to 46. Tests that need
    /// another font or size take a copy with "with", so the shared style stays unchanged.
    /// </summary>
    private static readonly TextStyle Style = Typography.Current.StyleOf("text");

    /// <summary>
    /// Only sizes are compared, so a row shows what a tag does to the measure and not to the
    /// colour. An em counts from the size around the tag: 1.5em in 36 is 54, and 2em inside that is
    /// 108. An unknown style or sprite number adds no width.
    /// </summary>
    [Theory]
    [InlineData("<color=#63F559>Ember", "Ember")]
    [InlineData("<size=40><color=#FFFFFF80>a</size>b</color>c", "<size=40>a</size>bc")]
    [InlineData("<size=1.5em>a<size=2em>b</size>c</size>d", "<size=54>a<size=108>b</size>c</size>d")]
    [InlineData("<size=+10>a</size>", "<size=46>a")]
    [InlineData("a<style=box-earned>b</style>c", "abc")]
    [InlineData("<style=no such style>x", "x")]
    [InlineData("<sprite=03>", "<sprite=3>")]
    [InlineData("a<sprite=999>b", "ab")]
    [InlineData("a<br>b", "a\nb")]
    public void Tags_may_stay_open_and_close_in_any_order(string text, string same) =>
        Assert.Equal(Set(same).Size, Set(text).Size);

    /// <summary>
    /// With plain set, the markup is measured as letters, so equal sizes mean that the tags were
    /// left alone. A known tag with an unreadable value, such as color=none, counts as text too.
    /// </summary>
    [Theory]
    [InlineData("3 < 5 > 2")]
    [InlineData("<unknown>x</unknown>")]
    [InlineData("ends with <")]
    [InlineData("<color=none>x")]
    public void What_is_no_tag_stays_text(string text) => Assert.Equal(Set(text, plain: true).Size, Set(text).Size);

    [Fact]
    public void Space_superscript_and_rise_count_for_the_width_as_written()
    {
        // Half an em at size 36 is 18; the negative space takes the same 18 away.
        Assert.Equal(Set("ab").Size.X + 18, Set("a<space=0.5em>b").Size.X, 2);
        Assert.Equal(Set("ab").Size.X - 18, Set("a<space=-0.5em>b").Size.X, 2);
        Assert.Equal(Set("ab").Size.X, Set("a<voffset=0.1em>b").Size.X, 2);
        Assert.True(Set("5<sup>%</sup>").Size.X < Set("5%").Size.X);
    }

    /// <summary>
    /// The pair must be more than one unit narrower than its two parts set alone, so a mere
    /// rounding difference does not pass.
    /// </summary>
    [Fact]
    public void No_gap_parts_a_comma_from_the_drawing_before_it() =>
        Assert.True(Set("a<sprite=3>,").Size.X < Set("a<sprite=3>").Size.X + Set(",").Size.X - 1);

    /// <summary>
    /// A word too wide for the line is split even without a soft hyphen, as the two rows with
    /// "Drachenzucht" show. An empty text still has one line, so a caret has somewhere to stand.
    /// </summary>
    [Theory]
    [InlineData("one two three", 130, 3)]
    [InlineData("one\u00A0two", 130, 2)]
    [InlineData("C’est vrai\u202F!", 175, 1)]
    [InlineData("Drachen\u00ADzucht", 170, 2)]
    [InlineData("Drachenzucht", 170, 2)]
    [InlineData("Nourrissez-les", 220, 2)]
    [InlineData("", 100, 1)]
    public void Lines_break_where_the_language_allows_it(string text, float width, int lines)
    {
        var layout = TextLayout.Of(new TextRequest(text, Style) { Width = width, Wrap = true });

        Assert.Equal(lines, layout.LineCount);
        Assert.True(layout.Size.X <= width);
    }

    /// <summary>Several characters may make one sign.</summary>
    [Theory]
    [InlineData("🐉")]
    [InlineData("❤️")]
    [InlineData("👍🏽")]
    [InlineData("👨‍👩‍👧")]
    public void Emoji_are_signs_and_no_boxes(string emoji)
    {
        // Single fails if the sequence falls apart into several runs, as it would if its
        // characters came from different fonts.
        var (_, shaped) = Assert.Single(FontFamily.Of("text").Shape(emoji));
        // Glyph 0 is what a font gives for a character it lacks, usually drawn as a box.
        Assert.DoesNotContain((ushort)0, shaped.Glyphs);
        Assert.InRange(shaped.Width, 0.5f, 2);
    }

    [Fact]
    public void Centred_lines_are_about_equally_long()
    {
        // Five words fit, so filling the first line would give five and one. Centring gives three
        // and three, and the widest line is then "one one one".
        var request = new TextRequest("one one one one one one", Style) { Width = Set("one one one one one").Size.X + 1, Wrap = true, Align = TextAlign.Center };

        Assert.Equal((2, Set("one one one").Size.X), (TextLayout.Of(request).LineCount, TextLayout.Of(request).Size.X));
        Assert.True(TextLayout.Of(request with { Align = TextAlign.Left }).Size.X > Set("one one one").Size.X);
    }

    [Theory]
    [InlineData("one one one one", false, "one one")] // The last one gets company ...
    [InlineData("one one one one", true, "one one one")] // ... unless it is being typed ...
    [InlineData("one one one", false, "one one")] // ... or would leave another alone.
    public void No_word_stands_alone_in_the_last_line(string text, bool isTyped, string widestLine)
    {
        // One unit less than the whole text needs forces a second line, yet leaves room for
        // everything but the last word.
        var layout = TextLayout.Of(new TextRequest(text, Style) { Width = Set(text).Size.X - 1, Wrap = true, Align = TextAlign.Left, Plain = isTyped });

        Assert.Equal((2, Set(widestLine).Size.X), (layout.LineCount, layout.Size.X));
    }

    [Fact]
    public void Paragraphs_are_evened_out_each_for_itself()
    {
        var width = Set("one one one one one").Size.X + 1;
        var request = new TextRequest("one one one one one one\n\none one one one one", Style) { Width = width, Wrap = true, Align = TextAlign.Center };

        // Six words become three and three, the empty line between the paragraphs counts as one,
        // and the last five words fit in one line: 2 + 1 + 1 = 4. Evening out over both paragraphs
        // would not leave a line of five.
        var layout = TextLayout.Of(request);

        Assert.Equal((4, Set("one one one one one").Size.X), (layout.LineCount, layout.Size.X));
        // A break at the end opens a third, empty line.
        Assert.Equal(3, TextLayout.Of(request with { Text = "one\ntwo\n" }).LineCount);
    }

    [Fact]
    public void A_text_shrinks_until_it_fits_but_not_below_its_smallest_size()
    {
        var request = new TextRequest("Aprimoramento", Style) { Width = 200, Height = 60, SmallestSize = 20 };
        var shrunk = TextLayout.Of(request);
        var smallest = TextLayout.Of(request with { Width = 20 });

        Assert.InRange(shrunk.FontSize, 20, 35.9f);
        // At least 180 of the 200 must be used, so the text may not shrink much further than it
        // has to.
        Assert.InRange(shrunk.Size.X, 180, 200);
        Assert.Equal(20, smallest.FontSize);
    }

    [Fact]
    public void A_name_that_is_too_wide_at_its_smallest_size_ends_early()
    {
        var request = new TextRequest("WWWWWWWWWWWWWWWW", Style) { Width = 200, Height = 60, SmallestSize = 26, Plain = true };

        // The text does not fit at 26, so it is cut, but it must still fill most of the box.
        Assert.InRange(TextLayout.Of(request).Size.X, 160, 200);
        // Even a box too narrow for a letter leaves something to see.
        Assert.InRange(TextLayout.Of(request with { Width = 10 }).Size.X, 1, 60);
        // With a smallest size of 0 the text is neither shrunk nor cut to the box and runs to over
        // twice its width.
        Assert.True(TextLayout.Of(request with { SmallestSize = 0 }).Size.X > 400);
    }

    [Theory]
    [InlineData("WWWWWWWWWWWWWWWW", true)]
    [InlineData("שלוםשלוםשלוםשלום", false)]
    [InlineData("محمد محمد محمد محمد", false)]
    public void The_dots_of_a_name_that_ends_early_stand_where_it_goes_on(string name, bool atRight)
    {
        var carets = TextLayout.Of(new TextRequest(name, Style) { Width = 100, Height = 60, SmallestSize = 26, Plain = true }).Carets;

        // Carets come in the order of the text, not of the screen, so in Hebrew and Arabic a later
        // one lies further left.
        Assert.Equal(atRight, carets[^2].X > carets[0].X);
    }

    [Fact]
    public void Carets_stand_between_the_letters_also_where_writing_runs_to_the_left()
    {
        var latin = Set("ab cd", plain: true);
        Assert.Equal(0, latin.Carets[0].X);
        // Five letters have six gaps, so caret 5 stands behind the last letter, at the full width.
        Assert.Equal(latin.Size.X, latin.Carets[5].X, 2);
        Assert.Equal(latin.Carets.OrderBy(caret => caret.X), latin.Carets);

        var arabic = Set("عربي سلام", plain: true);
        Assert.True(arabic.Carets[1].X > arabic.Carets[7].X);
    }

    /// <summary>A letter from a font of the system would look foreign in the middle of a title.</summary>
    [Theory]
    [InlineData("title")]
    [InlineData("text")]
    public void The_fonts_have_every_letter_of_the_six_languages(string family)
    {
        const string letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789.,:;!?'\"()+-/%&*#"
            + "ÀÂÆÇÉÈÊËÎÏÔŒÙÛÜŸàâæçéèêëîïôœùûüÿ«»’–—…ÄÖÜäöüß„“”ÀÈÉÌÒÙàèéìòùÁÉÍÑÓÚÜáéíñóúü¡¿ªºÃÕãõÂÊÔ€";
        var style = Style with { Font = family, Size = 100 };
        // Asks the family itself, because a layout could hide a gap by borrowing the letter from
        // elsewhere.
        var missing = letters.Where(letter => !Typography.Current.HasLetter(family, letter));
        Assert.Empty(missing);
        Assert.NotEqual(Vector2.Zero, TextLayout.Of(new TextRequest(letters, style)).Size);
    }

    [Fact]
    public void Headings_take_a_letter_that_looks_like_another_from_the_next_font()
    {
        // Equal widths for ß but not for B show that "title" borrows that one letter from "heavy"
        // and keeps its own B.
        Assert.Equal(WidthIn("heavy", "ß"), WidthIn("title", "ß"), 2);
        Assert.NotEqual(WidthIn("heavy", "B"), WidthIn("title", "B"), 2);
    }

    /// <summary>Or "1 ziehen" reads "1ziehen".</summary>
    [Theory]
    [InlineData("title")]
    [InlineData("heading")]
    [InlineData("button")]
    [InlineData("tab")]
    public void The_outlines_of_two_words_leave_room_between_them(string name)
    {
        var style = Typography.Current.StyleOf(name);
        // The difference between the two widths is what the space adds. At size 100 with an
        // outline of 10 it would have to be more than 17.
        var space = TextLayout.Of(new TextRequest("n n", style)).Size.X - TextLayout.Of(new TextRequest("nn", style)).Size.X;

        Assert.True(space - style.Outline > style.Size * 0.07f);
    }

    private static float WidthIn(string family, string text) => TextLayout.Of(new TextRequest(text, Style with { Font = family, Size = 100 })).Size.X;

    /// <summary>
    /// No width is given and wrapping is not asked for, so the size is the natural one that other
    /// layouts are measured against.
    /// </summary>
    private static TextLayout Set(string text, bool plain = false) => TextLayout.Of(new TextRequest(text, Style) { Plain = plain });
}
