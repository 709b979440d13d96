/*
 * Checks how XML templates become objects. Templates.Use takes the texts, Get builds a template,
 * and Instantiate makes copies whose references point to their own parts. A mistake makes Get
 * throw a UserErrorException with file and line, while Check collects the problems of all texts.
 * The components at the end exist to be filled: the attributes and child elements of a component
 * element are matched by name to members marked Authored.
 */
using System.Numerics;

namespace Kelvar.Engine.Tests;

public sealed class TemplateTests : IDisposable
{
    private const string Badge = """
        <template name="Badge" size="60 60">
          <patch id="count" color="#FF0000" size="10 10"/>
        </template>
        """;

    /// <summary>
    /// Uses the badge in two ways: as a nested copy, whose count is turned green and reached as
    /// #badge.count, and as the template itself in _badgeTemplate, which has to stay red.
    /// </summary>
    private const string Price = """
        <template name="Price" size="420 112">
          <patch id="face" fill="8 4"/>
          <use id="badge" template="Badge" at="190 46"><change id="count" color="#00FF00"/></use>
          <component type="PriceTag" _face="#face" _count="#badge.count" _badgeTemplate="Badge" Amount="12" Changed="Refresh">
            <_steps><item>1.5</item><item>2</item></_steps>
            <_looks><item Name="dear" Target="#face"/></_looks>
          </component>
        </template>
        """;

    private readonly TestStage _test = new();

    public void Dispose() => _test.Dispose();

    [Fact]
    public void Copies_are_complete_before_their_first_hook_and_refer_to_their_own_parts()
    {
        Templates.Use(TemplateFiles.FromTexts(("Badge", Badge), ("Price", Price)));
        var template = Templates.Get<PriceTag>("Price");

        var one = template.Instantiate();
        var two = template.Instantiate(active: false);

        // OnCreated writes this text from the filled fields and the parents, so it proves that the
        // copy was complete by then. The inactive copy and the template itself have not run the
        // hook.
        Assert.Equal("face of Price, 12, 1.5+2, dear at Price", one.SeenWhenCreated);
        Assert.Null(two.SeenWhenCreated);
        Assert.Null(template.SeenWhenCreated);
        Assert.NotSame(one.Looks[0].Target, two.Looks[0].Target);
        // The fill leaves 8 at each side and 4 above and below: 420 - 16 = 404 and 112 - 8 = 104.
        Assert.Equal(new Vector2(404, 104), one.Looks[0].Target!.Transform.Size);
        Assert.Equal(new Color(0, 1, 0), one.Count.Color);
        Assert.Equal(new Color(1, 0, 0), one.BadgeTemplate.GetComponentInChildren<Patch>(true)!.Color);

        one.Changed.Invoke();
        // Changed="Refresh" is bound separately in each copy, so raising it on one leaves the
        // other alone.
        Assert.Equal((1, 0), (one.Refreshed, two.Refreshed));
    }

    [Theory]
    [InlineData("<patch/><patch colour='#FF0000'/>", 3, "Patch has no colour. Is \"Color\" meant?")]
    [InlineData("<patch color='reddish'/>", 3, "\"reddish\" is no colour like #RRGGBB or #RRGGBBAA.")]
    [InlineData("<pach/>", 3, "There is no element <pach>. Is \"patch\" meant?")]
    [InlineData("<patch id='a'/>\n<patch id='a'/>", 4, "The id a is taken by another object of this file.")]
    [InlineData("<use template='Badge2'/>", 3, "There is no template \"Badge2\". Is \"Badge\" meant?")]
    [InlineData("<use template='Broken'/>", 3, "The template \"Broken\" cannot stand inside itself.")]
    [InlineData("<component type='PriceTag' _count='#face'/>", 3, "There is no object #face here.")]
    [InlineData("<patch id='a'/><component type='PriceTag' _count='#a' _badgeTemplate='Badge'/>", 3, "PriceTag needs _face.")]
    [InlineData("<component type='PriceTag' _face='#b' _count='#b' _badgeTemplate='Badge' Changed='Explode'/><patch id='b'/>", 3,
        "There is no operation Explode: it must be a public method with at most one simple argument.")]
    [InlineData("<patch>", 4, "The 'patch' start tag on line 3 position 2 does not match the end tag of 'template'. Line 4, position 3.")]
    public void A_broken_template_ends_in_one_line_with_file_and_line(string inside, int line, string what)
    {
        Templates.Use(TemplateFiles.FromTexts(("Badge", Badge), ("Broken", $"<template\n name='Broken'>\n{inside}\n</template>")));

        var error = Assert.Throws<UserErrorException>(() => Templates.Get("Broken"));

        Assert.Equal($"Broken.xml:{line}: {what}", error.Message);
        // A broken text does not spoil the others handed over with it.
        Assert.True(Templates.Get("Badge").IsAlive);
    }

    [Fact]
    public void Authored_fields_of_generic_bases_and_interfaces_are_filled_too()
    {
        // The id "this" is an ordinary name here: the first popup's closer is the popup on the
        // child object, not the component itself. The reference leads to an object, and the
        // component that fits the field's interface type is found there.
        Templates.Use(TemplateFiles.FromTexts(("Popup", """
            <template name="Popup">
              <patch id="a"/>
              <component type="EggPopup" _frame="#a" _closer="#this"/>
              <object id="this"><component type="EggPopup" _frame="#a"/></object>
            </template>
            """)));

        var popup = Templates.Get<EggPopup>("Popup").Instantiate();

        Assert.Equal("a", popup.Frame.GameObject.Name);
        Assert.Same(popup.Transform.Find("this")!.GetComponent<EggPopup>(), popup.Closer);
    }

    [Fact]
    public void A_card_and_the_popup_that_shows_the_card_may_refer_to_each_other()
    {
        // The popup holds a copy of the card, and the card only refers to the popup. Such a circle
        // can be built, unlike a template that stands inside itself.
        Templates.Use(TemplateFiles.FromTexts(
            ("Card", "<template name='Card'><component type='Link' _next='Popup' Title='card'/></template>"),
            ("Popup", "<template name='Popup'><component type='Link' _next='Card'/><use id='card' template='Card'/></template>")));

        var card = Templates.Get<Link>("Card");
        var shown = card.Next.Instantiate().Transform.Find("card")!.GetComponent<Link>()!;

        Assert.Equal("card", shown.Title);
        // A reference to a template leads to the template even from within a copy, so the card
        // shown in the popup's copy does not point to that copy.
        Assert.Same(card.Next, shown.Next);
        Assert.Same(card, card.Next.Next);
    }

    /// <summary>
    /// The outer edge counts: the patch reaches from 1490 to 1510, and the screen ends 50 from its
    /// middle, hence 1440. The last case passes although its patch, at twice its size, spans 40 to
    /// 80 and is partly outside.
    /// </summary>
    [Theory]
    [InlineData("<patch at='0 1500' size='20 20'/>", "1440 units outside")]
    [InlineData("<patch size='20 20' scale='8'/>", "Is 0.8 meant?")]
    [InlineData("<patch size='-20 20'/>", "Nothing is -20 by 20")]
    [InlineData("<label fontSize='3.4'/>", "Nobody can read")]
    [InlineData("<button id='a' size='200 0'/>", "Nobody can tap")]
    [InlineData("<patch><button size='200 90'/></patch>", "Nothing happens")]
    [InlineData("<patch at='0 60' size='20 20' scale='2'/><button size='200 90'/><label fontSize='34'/>", null)]
    public void The_check_tells_what_no_player_can_see_or_use(string inside, string? what)
    {
        var problems = Templates.Check(TemplateFiles.FromTexts(("A", $"<template name='A' size='100 100'>{inside}</template>")));

        Assert.Equal(what is null ? 0 : 1, problems.Count);
        // With no problem expected the list is empty, so the null in "what" is not used.
        Assert.All(problems, problem => Assert.Contains(what!, problem.ToString()));
    }

    [Fact]
    public void The_check_finds_all_mistakes_of_all_files()
    {
        var files = TemplateFiles.FromTexts(
            ("A", "<template name='A'><patch wrong='1' color='no'/></template>"),
            ("B", "<template name='C'/>"));

        // An unknown attribute and a bad colour in A, and in B a template name that differs from
        // the name of its text. Checking goes on after a mistake, where Get would throw.
        Assert.Equal(3, Templates.Check(files).Count);
    }
}

public sealed partial class Link : Component
{
    /// <summary>
    /// A member that is neither nullable nor given a start value must be set by the template. Title
    /// has one, so the popup's link may leave it out.
    /// </summary>
    [Authored] private Link _next;

    [Authored] public string Title { get; set; } = "";

    public Link Next => _next;
}

/// <summary>
/// Has no members; it serves as a field type that is not a component class.
/// </summary>
public interface ICloser;

public abstract partial class PopupBase<T> : Component, ICloser
{
    /// <summary>
    /// Private and declared in a generic base, so these fields are filled only if the search goes
    /// beyond the members of EggPopup itself.
    /// </summary>
    [Authored] private Patch _frame;
    [Authored] private ICloser? _closer;

    public Patch Frame => _frame;

    public ICloser? Closer => _closer;

    public T? Payload { get; set; }
}

/// <summary>
/// Gives the generic base a plain name and a fixed argument, so that a template can name it as a
/// type.
/// </summary>
public sealed class EggPopup : PopupBase<int>;

[Element("patch")]
public sealed partial class Patch : Graphic
{
    /// <summary>
    /// Paints nothing, as only the patch's place, size and colour matter here.
    /// </summary>
    public override void Draw(Painter painter)
    {
    }
}

public sealed partial class TagLook
{
    /// <summary>
    /// Belongs to a plain class, not a component: each item element of a list makes one such object
    /// for each copy.
    /// </summary>
    [Authored] public string Name = "";

    [Authored] public Patch? Target;
}

public sealed partial class PriceTag : Component
{
    [Authored] private Patch _face;
    [Authored] private Patch _count;
    [Authored] private GameObject _badgeTemplate;
    [Authored] private List<float> _steps = [];
    [Authored] private TagLook[] _looks = [];

    [Authored] public int Amount { get; set; }

    /// <summary>
    /// Has no setter: the event exists from the start, and the template only adds the named
    /// operation to it.
    /// </summary>
    [Authored] public WidgetEvent Changed { get; } = new();

    public string? SeenWhenCreated { get; private set; }

    public int Refreshed { get; private set; }

    public Patch Count => _count;

    public GameObject BadgeTemplate => _badgeTemplate;

    public TagLook[] Looks => _looks;

    /// <summary>
    /// Can be named in a template because it is public and takes no argument.
    /// </summary>
    public void Refresh() => Refreshed++;

    /// <summary>
    /// Reads the authored members and the parents without checking them, so a hook that came before
    /// they were filled would throw here.
    /// </summary>
    protected override void OnCreated() => SeenWhenCreated =
        $"{_face.GameObject} of {_face.Transform.Parent!.GameObject}, {Amount}, {string.Join("+", _steps)}, "
        + $"{_looks[0].Name} at {_looks[0].Target!.Transform.Parent!.GameObject}";
}
