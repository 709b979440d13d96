using Kelvar.Engine;

namespace Kelvar;

/// <summary>Finds the nodes that stand beside it in a chapter's scene, in their order.</summary>
public sealed partial class NodeParser : Component
{
    public List<ExplorationNode> ExplorationNodes { get; } = [];

    public void Parse()
    {
        ExplorationNodes.Clear();
        Search(Transform.Parent!);
    }

    private void Search(Transform place)
    {
        foreach (var child in place.Children)
        {
            if (child.GameObject.GetComponent<ExplorationNode>() is { } node)
            {
                ExplorationNodes.Add(node);
            }
            else
            {
                Search(child);
            }
        }
    }
}
