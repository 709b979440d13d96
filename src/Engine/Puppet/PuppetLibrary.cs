using System.Runtime.CompilerServices;

namespace Kelvar.Engine;

/// <summary>The puppets of one folder of the content by name.</summary>
public sealed class PuppetLibrary(string folder)
{
    private const string Portrait = "/portrait";

    private readonly ConditionalWeakTable<PuppetModel, GameObject> _templates = [];
    private readonly ContentShelf<PuppetModel> _shelf =
        new(folder, static (name, read) => read(name) is { } data ? new PuppetModel(name, PuppetFigure.Read(data), read) : null);

    /// <summary>None for an unknown name.</summary>
    public PuppetModel? Find(string name) => _shelf.Find(name);

    /// <summary>Makes each puppet an asset: a model, a template of an object that shows it, and under "name/portrait" a sprite.</summary>
    public void AddToAssets()
    {
        AssetLibrary.Add(Find, _shelf.PieceOf);
        AssetLibrary.Add(name => Find(name) is { } model ? _templates.GetValue(model, MakeTemplate) : null, _shelf.PieceOf);
        AssetLibrary.Add(name => Find(Portrayed(name))?.Portrait, name => _shelf.PieceOf(Portrayed(name)));
    }

    private static string Portrayed(string name) => name.EndsWith(Portrait, StringComparison.Ordinal) ? name[..^Portrait.Length] : "";

    private static GameObject MakeTemplate(PuppetModel model)
    {
        var template = GameObject.OffStage(model.Name);
        template.Attach(new Puppet { Model = model });
        return template;
    }
}
