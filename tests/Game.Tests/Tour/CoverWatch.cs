/*
 * Samples what the game draws, and reports a pair of things when one that passes hides the other
 * for too long. Look paces the work, asks FindCovered for the pairs of the moment, drops those in
 * Allowed and times the rest in _since until they are old enough to tell. FindCovered turns the
 * draw list into Shown entries from back to front, lays a grid of points over each text, face or
 * sign, and counts the points that later entries hide. Points are compared in stage units, clips
 * in world units. The state belongs to one watch, so a new watch may tell the same pair again.
 */
using System.Numerics;
using Kelvar.Engine;
using Kelvar.Navigation;

namespace Kelvar.Game.Tests;

/// <summary>
/// Looks on while the game is played, and names what comes and goes by itself and lies on something that the player wants to read, tap or look at. In a
/// battle it also names words that are said together.
/// </summary>
internal sealed class CoverWatch(Stage stage, Action<string> tell)
{
    private const double SecondsBetweenLooks = 0.1;

    /// <summary>Nobody minds what is gone again before he has wondered.</summary>
    private const double LongestGlimpse = 0.5;

    /// <summary>A text can still be read when this much of it is hidden, and a face be known.</summary>
    private const float Tolerance = 0.15f;

    /// <summary>
    /// What is drawn fainter than this neither covers anything nor counts as something to look at.
    /// </summary>
    private const float OpaqueEnough = 0.35f;

    /// <summary>
    /// Columns and rows of the grid laid over a target, 36 points in all. More columns than rows
    /// suit lines of text.
    /// </summary>
    private static readonly Vector2 Samples = new(9, 4);

    /// <summary>What may be covered for a good reason: what comes, what it lies on, and why. Both are parts of what a finding says.</summary>
    private static readonly (string Passing, string Covered, string Reason)[] Allowed =
    [
        ("AbilityCaption", "the face of", "It is gone within a second, and some waves leave no other place near its dragon."),
        ("DamageText", "the face of", "A blow is written on whom it strikes, and rises from there at once."),
        ("DamageText", "the sign of a ready ability", "A blow on a card rises past it while the enemies act, when no ability can be used."),
        ("DamageText", "/combo/words/flavor", "A blow on an enemy at the side rises past the combo, and is gone at once."),
        ("DamageMessage", "the face of", "It stands where the blow would have been written, and rises like it."),
        ("TutorialSmallDialog", "/BreedingView/panel/gauge/", "Whoever breeds for the first time has no use for the bonus of many eggs yet."),
        ("TutorialSmallDialog", "/BreedingView/panel/caption/", "The words themselves tell what the babies below them are."),
        ("TutorialRemark", "the face of the dragon in care", "Only a leap reaches so high, and the tap that it takes sends the words away."),
        ("TutorialHand", "/BreedingView/panel/", "The pair is chosen, and the button stands between its cards."),
        ("TutorialHand", "/ArenaView/unlocked/", "There are buttons all around the one that it points at, and they have signs that remain in sight."),
        ("TutorialHand", "/NurturingView/info/scroll/", "It comes late, to who has had time to read on, and hides no more than the end of a line."),
        ("DraftTopBannerView", "/GachaView/", "It answers a draw, and whoever draws has read what stands above."),
        ("DraftTopBannerView", "/DraftBoxView/head/", "It answers a draw, and whoever draws has read what stands above."),
        ("GenericTopBannerView", "/raidNode/running/time", "The village has no free strip for it, and nobody misses the hours of a raid for a moment."),
        ("FloatingNotification", "/TieredQuestPanel", "The player has tapped the stones right below it and waits for an answer there."),
        ("", "/BattleLogsView/", "A page for developers."),
    ];

    private readonly DrawList _list = new();
    /// <summary>
    /// Game time at which each pair was first seen, kept only while every look finds the pair
    /// again.
    /// </summary>
    private readonly Dictionary<(string Passing, string Covered), double> _since = [];
    /// <summary>
    /// Sentences already told. A pair that comes back later is not told twice by the same watch.
    /// </summary>
    private readonly HashSet<string> _found = [];
    private double _nextLook;

    public void Look()
    {
        // The second condition matters when the game's time has jumped back: with _nextLook at
        // 50.1 and the time at 0, the first alone would keep the watch blind for 50 seconds.
        if (FrameTime.GameTime < _nextLook && _nextLook - FrameTime.GameTime <= SecondsBetweenLooks)
        {
            return;
        }

        _nextLook = FrameTime.GameTime + SecondsBetweenLooks;
        if (!Startup.AppIsBound || Tourist.Screen is not { NavigationQueue.Count: 0 } || SplashScreenView.IsShown)
        {
            // While the screen changes, pairs lose their age, so that a glimpse before the change
            // and one after it don't add up to a finding.
            _since.Clear();
            return;
        }

        // Both parts must occur somewhere in the descriptions, so an empty Passing allows whatever
        // lies on that target. The set also merges pairs that several graphics yield alike.
        var covered = FindCovered().Where(static pair => !Array.Exists(Allowed, allowed => pair.Passing.Contains(allowed.Passing) && pair.Covered.Contains(allowed.Covered))).ToHashSet();
        // A pair that is missing from one look starts from zero when it returns. The keys are
        // copied first because the loop removes from the dictionary.
        foreach (var gone in _since.Keys.Where(pair => !covered.Contains(pair)).ToList())
        {
            _since.Remove(gone);
        }

        foreach (var pair in covered)
        {
            // TryAdd keeps the earlier time of a known pair. One first seen at 10.0 is thus told
            // at the first look after 10.5. The sentence is added to _found last, as adding it
            // sooner would silence the pair before it is old enough.
            _since.TryAdd(pair, FrameTime.GameTime);
            if (FrameTime.GameTime - _since[pair] > LongestGlimpse && _found.Add($"{pair.Passing} covers {pair.Covered}"))
            {
                tell($"{Tourist.Screen.CurrentView?.GameObject.Name}: {pair.Passing} covers {pair.Covered}");
            }
        }
    }

    private IEnumerable<(string Passing, string Covered)> FindCovered()
    {
        _list.Build(stage.Scenes);
        // Each group is a range of steps whose End is not part of it. The interface follows the
        // world, so it counts as lying above all of it. The order must be kept, since a place in
        // this list decides what can cover what.
        var steps = _list.World.Concat(_list.Interface).SelectMany(group => Enumerable.Range(group.First, group.End - group.First)).Select(at => _list.Steps[at]).ToList();
        var owners = new Dictionary<Transform, Component?>();
        var shown = new List<Shown>();
        var clips = new Stack<Rect>();
        var hasPassing = false;
        foreach (var step in steps)
        {
            // Steps without a graphic open or close a clip: one with a Clip pushes its rectangle,
            // one without takes the last away. The pushes and pops must stay paired, or later
            // graphics get the wrong clip.
            if (step.Graphic is not { } graphic)
            {
                if (step.Clip is null)
                {
                    clips.Pop();
                }
                else
                {
                    clips.Push(step.Place.WorldRect);
                }

                continue;
            }

            var opacity = step.Surrounds.Opacity * graphic.Color.A;
            if (opacity < OpaqueEnough || graphic is NonDrawingGraphic || graphic.GameObject.Name is "rim" or "corners" or "features" || graphic is Picture { Art: null, IsBlock: false } || graphic is Label { Text.Length: < 2 })
            {
                continue;
            }

            // No owner means that the graphic belongs to the steady screen. It can then hide
            // points from view, but is never named as the cover.
            var owner = FindPassing(graphic.Transform, owners);
            hasPassing |= owner is not null;
            shown.Add(new Shown(graphic, owner, clips.Count > 0 ? clips.Peek() : null));
        }

        // One label for each owner is enough. Of three that speak at once, the first and second
        // make a pair, then the second and third, and the one drawn later is named as the passing
        // one.
        var said = shown.Where(static one => IsSaidInBattle(one)).DistinctBy(static one => one.Owner).ToList();
        foreach (var (first, second) in said.Zip(said.Skip(1)))
        {
            yield return ($"\"{((Label)second.Graphic).Text}\"", $"\"{((Label)first.Graphic).Text}\", which is still being said");
        }

        // FindAbove yields only covers that have an owner, so without any the costly search below
        // can't find a thing.
        if (!hasPassing)
        {
            yield break;
        }

        // These have no single graphic that stands for them, so each brings its own rectangle: the
        // faces of enemies still standing, the dragon in care, and the last sign of each ready
        // card.
        var sights = FindInScenes<BattleDragon>().Where(static dragon => dragon is { IsDown: false, Model.IsPlayer: false })
            .Select(static dragon => (dragon.Transform, dragon.Face, dragon.Model.DragonId))
            .Concat(FindInScenes<NurturingStage>().Select(static stage => stage.Figure).OfType<Puppet>()
                .Select(static dragon => (dragon.Transform, WithRoomToJump(StageSpace.ToStage(dragon.Transform, dragon.GetPaintedArea("head"))), "the dragon in care")))
            .Select(static seen => (seen.Item1, seen.Item2, Name: $"the face of {seen.Item3}"))
            .Concat(FindInScenes<BattleDragonUi>().Where(static card => card.IsReady).Select(static card => card.Signs.Last())
                .Select(static sign => (sign, GetSolidPart(StageSpace.ToStage(sign, sign.Rect)), "the sign of a ready ability"))).ToList();
        for (var at = 0; at < shown.Count; at++)
        {
            if (DescribeTarget(shown[at]) is not { } name)
            {
                continue;
            }

            var points = FindPoints(shown[at]);
            foreach (var pair in FindAbove(points, name, at + 1, shown[at].Owner))
            {
                yield return pair;
            }
        }

        foreach (var (owner, place, name) in sights)
        {
            // The search begins above the last graphic of the owner. If none of them is shown,
            // FindLastIndex gives -1 and the search begins at 0, with everything taken as lying
            // above.
            var first = shown.FindLastIndex(one => one.Graphic.Transform.IsChildOf(owner)) + 1;
            foreach (var pair in FindAbove(Spread(place), name, first, null))
            {
                yield return pair;
            }
        }

        IEnumerable<(string, string)> FindAbove(List<Vector2> points, string name, int first, Component? own)
        {
            // Points still in sight. FindAll makes a new list, so the count of points stays whole
            // as the measure for both limits. Of 36 points, the search goes on while more than 18
            // are left.
            var left = points;
            for (var above = first; above < shown.Count && left.Count > points.Count / 2; above++)
            {
                var cover = shown[above];
                // Parts of one passing thing don't cover each other.
                if (cover.Owner == own && own is not null)
                {
                    continue;
                }

                if (cover.Owner is null || cover.Graphic is Picture { IsBlock: true })
                {
                    // What lies below a popup or in the dark is nothing to look at now.
                    left = cover.Graphic is Picture or Backdrop && cover.Graphic.Transform.Size is var size && size.X * size.Y > 60_000 ? left.FindAll(point => !Covers(cover, point)) : left;
                    continue;
                }

                // With 36 points the limit is 5.4, so 6 hidden points make a finding and 5 do not.
                // Only the first cover that hides enough is named, and then the search for this
                // target ends.
                if (left.Count(point => Covers(cover, point)) > Tolerance * points.Count)
                {
                    yield return (Describe(cover), name);
                    yield break;
                }
            }
        }
    }

    private IEnumerable<T> FindInScenes<T>()
        where T : Component => stage.Scenes.SelectMany(static scene => scene.Roots).SelectMany(static root => root.GetComponentsInChildren<T>()).Where(static part => part.GameObject.ActiveInHierarchy);

    /// <summary>Without the glow around it.</summary>
    private static Rect GetSolidPart(Rect sign)
    {
        // Taken from each side about the middle: a sign from 0 to 100 keeps 15 to 85.
        const float share = 0.7f;
        return new Rect(sign.Center - (sign.Size * share / 2), sign.Size * share);
    }

    /// <summary>Whoever taps a dragon in care wants to see how it jumps.</summary>
    private static Rect WithRoomToJump(Rect head) => Rect.FromCorners(head.Min, head.Max + new Vector2(0, head.Height / 2));

    /// <summary>The word below a number belongs to it.</summary>
    private static bool IsSaidInBattle(Shown one) => Tourist.Screen is { CurrentPopup: null, CurrentView: BattleView } && one.Graphic is Label label
        && (one.Owner is FloatingNotification or TutorialSmallDialog || one.Owner is Transform { GameObject.Name: "signWord" }
            || (one.Owner is AnimatedEffectView { Text: var text } && text == label && label.Transform.Parent?.GameObject.Name == "plate"));

    private static Component? FindPassing(Transform? place, Dictionary<Transform, Component?> known)
    {
        if (place is null)
        {
            return null;
        }

        // A null is remembered too, so the many graphics of the steady screen don't climb to the
        // root again. The nearest object wins, and on it a component comes before the name.
        if (!known.TryGetValue(place, out var found))
        {
            found = place.GameObject.Components.FirstOrDefault(static part => part is FloatingNotification or TutorialSmallDialog or TutorialInstructions or TutorialDarkHole
                or TutorialBattleDarkHole or AnimatedEffectView { Text: not null } or BattleComboView or Zodireru.Navigation.TopBannerViewBase)
                ?? (place.GameObject.Name is "TutorialHand" or "stillOn" or "signWord" ? place : null)
                ?? FindPassing(place.Parent, known);
            known[place] = found;
        }

        return found;
    }

    private static string? DescribeTarget(Shown one) => one.Graphic switch
    {
        Label label => $"\"{label.Text}\" ({Inspection.PathOf(label.GameObject)})",
        Picture picture when picture.GameObject.GetComponent<PersonFace>() is not null || picture.GameObject.GetComponent<BattlePortrait>() is not null =>
            $"a face ({Inspection.PathOf(picture.GameObject)})",
        _ => null,
    };

    private static string Describe(Shown cover)
    {
        // FindAbove has sorted out covers without an owner before it calls this.
        var text = cover.Owner!.GetComponentInChildren<Label>()?.Text;
        return $"{cover.Owner.GetType().Name} {cover.Owner.GameObject.Name}/{cover.Graphic.GameObject.Name} \"{text}\"";
    }

    /// <summary>
    /// Points are spread in the graphic's own space and then transformed, so they follow its scale
    /// and rotation. A missing clip lets every point pass. A target wholly out of sight keeps no
    /// points, and then FindAbove has nothing to search.
    /// </summary>
    private static List<Vector2> FindPoints(Shown one) => [.. Spread(BoxOf(one.Graphic)).ConvertAll(point =>
        StageSpace.ToStage(one.Graphic.Transform.TransformPoint(new Vector3(point, 0)))).Where(point => one.Clip?.Contains(point / StageSpace.UnitsPerWorldUnit) != false && IsOnStage(point))];

    /// <summary>
    /// The stage has its zero in the middle, so half its size is the limit each way.
    /// </summary>
    private static bool IsOnStage(Vector2 point) => MathF.Abs(point.X) < StageSpace.Size.X / 2 && MathF.Abs(point.Y) < StageSpace.Size.Y / 2;

    private static List<Vector2> Spread(Rect box)
    {
        var points = new List<Vector2>();
        for (var x = 0; x < Samples.X; x++)
        {
            for (var y = 0; y < Samples.Y; y++)
            {
                // Half a step inward puts each point in the middle of its cell: the first lies at
                // 1/18 of the width and 1/8 of the height, and none on the edge.
                points.Add(box.Min + (box.Size * (new Vector2(x + 0.5f, y + 0.5f) / Samples)));
            }
        }

        return points;
    }

    private static bool Covers(Shown cover, Vector2 point)
    {
        // Taken back into the cover's own space, where its box is upright even if the cover is
        // turned or scaled.
        var place = cover.Graphic.Transform.InverseTransformPoint(StageSpace.ToWorld(point));
        return BoxOf(cover.Graphic).Contains(new Vector2(place.X, place.Y));
    }

    /// <summary>Where letters stand, or the solid part of a picture.</summary>
    private static Rect BoxOf(Graphic graphic)
    {
        var box = graphic.Transform.Rect;
        if (graphic is not Label label)
        {
            const float solid = 0.84f;
            return graphic is Picture { IsBlock: true } ? box : new Rect(box.Center - (box.Size * solid / 2), box.Size * solid);
        }

        return label.Letters;
    }

    /// <summary>
    /// One visible graphic, with the passing thing that it belongs to, if any, and the innermost
    /// clip around it in world units.
    /// </summary>
    private sealed record Shown(Graphic Graphic, Component? Owner, Rect? Clip);
}
