namespace Kelvar.Engine;

/// <summary>Collects what has to be laid out anew and does it in one pass: all widths first, then all heights.</summary>
public sealed class LayoutQueue
{
    private const int MostRounds = 8;

    private readonly List<RectTransform> _marked = [];
    private readonly List<RectTransform> _inWork = [];

    /// <summary>Number of the running pass: what was measured in it is not measured again.</summary>
    internal static int Pass { get; private set; } = 1;

    /// <summary>Brings all rectangles of the stage to their final sizes and places.</summary>
    public void Settle()
    {
        for (var round = 0; _marked.Count > 0 && round < MostRounds; round++)
        {
            _inWork.AddRange(_marked);
            _marked.Clear();
            foreach (var root in _inWork)
            {
                root.IsMarked = false;
                TryArrange(root);
            }

            _inWork.Clear();
        }
    }

    private static void TryArrange(RectTransform root)
    {
        try
        {
            if (root.GameObject.ActiveInHierarchy)
            {
                Arrange(root);
            }
        }
        catch (Exception error)
        {
            Stage.Current.Report($"The layout of {root.GameObject} failed", error);
        }
    }

    internal static void Arrange(RectTransform root)
    {
        Pass++;

        // Since it was marked, it may have moved into a row, column or grid, which decides about its size.
        var isPlaced = root.Parent?.Group is not null && root.TakesPart;
        Arrange(root, Axis.Horizontal, isPlaced);
        Arrange(root, Axis.Vertical, isPlaced);
    }

    internal void Add(RectTransform root)
    {
        if (!root.IsMarked)
        {
            root.IsMarked = true;
            _marked.Add(root);
        }
    }

    private static void Arrange(RectTransform node, Axis axis, bool isPlaced)
    {
        if (!isPlaced && node.IsSizedByContent(axis) && node.Measure(axis) is { Preferred: > 0 } wanted)
        {
            node.SetLaidOutSize(axis, wanted.Preferred);
        }

        var group = node.Group;
        group?.Arrange(axis);
        for (var i = 0; i < node.Children.Count; i++)
        {
            var child = node.Children[i];
            if (child.GameObject.Active)
            {
                Arrange(child, axis, isPlaced: group is not null && child.TakesPart);
            }
        }
    }
}
