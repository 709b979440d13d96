namespace Kelvar.Engine;

/// <summary>One step of drawing: a graphic, or the begin or end of a clip.</summary>
internal readonly record struct DrawStep(RectTransform Place, Graphic? Graphic, IClip? Clip, Surrounds Surrounds)
{
    /// <summary>Whether the pointer can meet it.</summary>
    public bool CatchesPointer => Surrounds.CatchesPointer && Graphic is not { CatchesPointer: false };
}

/// <summary>What the groups above lay on everything below them.</summary>
internal readonly record struct Surrounds(float Opacity, Color Light, bool CatchesPointer)
{
    public static readonly Surrounds None = new(1, Color.White, true);

    public Surrounds Within(CanvasGroup group) => new(Opacity * group.Alpha, group.Light ?? Light, CatchesPointer && group.CatchesPointer);
}

/// <summary>A stretch of steps that is sorted as a whole: a canvas, or a single graphic of a scene.</summary>
internal readonly record struct DrawGroup(RectTransform Root, Canvas? Canvas, int First, int End);

/// <summary>Everything visible in the order in which it is drawn. Touch goes through the same list from its end.</summary>
internal sealed class DrawList
{
    private static readonly Comparison<DrawGroup> BackToFront = static (a, b) =>
        (a.Canvas!.SortingLayer, a.Canvas.SortingOrder, a.First).CompareTo((b.Canvas!.SortingLayer, b.Canvas.SortingOrder, b.First));

    private readonly List<(Canvas Canvas, Surrounds Surrounds)> _waiting = [];

    public List<DrawStep> Steps { get; } = [];

    /// <summary>What stands in scenes, in tree order: each camera sorts it by distance.</summary>
    public List<DrawGroup> World { get; } = [];

    /// <summary>The canvases of the interface, back to front.</summary>
    public List<DrawGroup> Interface { get; } = [];

    public void Build(IReadOnlyList<Scene> scenes)
    {
        Clear();
        for (var i = 0; i < scenes.Count; i++)
        {
            for (var j = 0; j < scenes[i].Roots.Count; j++)
            {
                Visit(scenes[i].Roots[j], null, Surrounds.None);
            }
        }

        for (var i = 0; i < _waiting.Count; i++)
        {
            var (canvas, surrounds) = _waiting[i];
            var first = Steps.Count;
            VisitInside(canvas.GameObject, canvas, surrounds);
            (canvas.InWorld ? World : Interface).Add(new DrawGroup(canvas.Transform, canvas, first, Steps.Count));
        }

        _waiting.Clear();
        Interface.Sort(BackToFront);
    }

    public void Clear()
    {
        Steps.Clear();
        World.Clear();
        Interface.Clear();
    }

    private void Visit(GameObject node, Canvas? canvas, Surrounds surrounds)
    {
        if (!node.ActiveInHierarchy)
        {
            return;
        }

        if (node.GetComponent<Canvas>() is { Running: true } own)
        {
            _waiting.Add((own, surrounds));
        }
        else
        {
            VisitInside(node, canvas, surrounds);
        }
    }

    private void VisitInside(GameObject node, Canvas? canvas, Surrounds surrounds)
    {
        IClip? clip = null;
        var components = node.Components;
        for (var i = 0; i < components.Count; i++)
        {
            switch (components[i])
            {
                case CanvasGroup { Running: true } group:
                    surrounds = surrounds.Within(group);
                    break;
                case IClip found when components[i].Running:
                    clip = found;
                    break;
            }
        }

        if (surrounds.Opacity <= 0)
        {
            return;
        }

        AddGraphics(node, canvas, surrounds);
        if (clip is not null)
        {
            Steps.Add(new DrawStep(node.Transform, null, clip, surrounds));
        }

        var children = node.Transform.Children;
        for (var i = 0; i < children.Count; i++)
        {
            Visit(children[i].GameObject, canvas, surrounds);
        }

        if (clip is not null)
        {
            Steps.Add(new DrawStep(node.Transform, null, null, surrounds));
        }
    }

    private void AddGraphics(GameObject node, Canvas? canvas, Surrounds surrounds)
    {
        for (var i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is not Graphic { Running: true } graphic)
            {
                continue;
            }

            Steps.Add(new DrawStep(node.Transform, graphic, null, surrounds));
            if (canvas is null)
            {
                World.Add(new DrawGroup(node.Transform, null, Steps.Count - 1, Steps.Count));
            }
        }
    }
}
