namespace Kelvar.Engine;

/// <summary>The templates of the program by name. They never tick themselves: make copies with Instantiate.</summary>
public static class Templates
{
    private static TemplateLibrary? _library;

    private static TemplateLibrary Library => _library ??= new TemplateLibrary(TemplateFiles.OfProgram());

    /// <summary>Takes the templates from other files from now on.</summary>
    public static void Use(TemplateFiles files) => _library = new TemplateLibrary(files);

    /// <summary>Reads each template anew when it is next needed: what it is made of may have come, or changed, since.</summary>
    public static void Forget() => Use(Library.Files);

    public static IReadOnlyCollection<string> Names => Library.Names;

    /// <summary>The template's root object, always the same one. A faulty file ends in one line that says where and what.</summary>
    public static GameObject Get(string name) =>
        Find(name) ?? throw new UserErrorException($"There is no template \"{name}\".{Library.Hint(name)}");

    /// <summary>The same, or none when there is no such template.</summary>
    public static GameObject? Find(string name)
    {
        var template = Library.Find(name);
        return template?.FindProblem() is { } problem ? throw new UserErrorException(problem.ToString()) : template?.Root;
    }

    /// <summary>The template's component of a class, ready to be copied.</summary>
    public static T Get<T>(string name) where T : Component =>
        Get(name).GetComponent<T>() ?? throw new UserErrorException($"The template \"{name}\" has no {typeof(T).Name}.");

    /// <summary>Reads every template and gives all mistakes.</summary>
    public static IReadOnlyList<ContentProblem> Check(TemplateFiles files) => Check(files, out _);

    /// <param name="roots">What was read. Nobody else has these objects, so they may be changed.</param>
    public static IReadOnlyList<ContentProblem> Check(TemplateFiles files, out IReadOnlyList<GameObject> roots)
    {
        var library = new TemplateLibrary(files) { IsCheck = true };
        roots = [.. files.Names.Select(library.Find).OfType<Template>().Select(template => template.Root)];
        return [.. files.Problems, .. library.Problems, .. FindIdleTracks(roots)];
    }

    /// <summary>Objects that play the same animation may each lack some of its parts, but not all of them the same. Puppets get their parts later.</summary>
    private static IEnumerable<ContentProblem> FindIdleTracks(IReadOnlyList<GameObject> roots) =>
        from player in roots.SelectMany(static root => root.GetComponentsInChildren<Animator>(includeInactive: true)).Select(static player => (player.GameObject, Animation: player.Controller))
            .Concat(roots.SelectMany(static root => root.GetComponentsInChildren<AnimationPlayer>(includeInactive: true)).Select(static player => (player.GameObject, player.Animation)))
        where player.Animation is not null && player.GameObject.GetComponent<Puppet>() is null
        group new ObjectValues(player.GameObject) by player.Animation into players
        from target in players.Key.Targets
        where players.All(player => player.FindValue(target.Part, target.Property, target.Choices) is null)
        select new ContentProblem($"{players.Key.Name}.xml", 1, $"Nothing that plays it has the part \"{target.Part}\" with the value \"{target.Property}\". Check the name.");

    internal static string? PieceOf(string name) => Library.PieceOf(name);
}
