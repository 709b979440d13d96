using System.Reflection;

namespace Kelvar.LocalServices.GameServer;

/// <summary>Finds the handler of a command by its request record.</summary>
internal sealed class CommandTable
{
    private readonly Dictionary<Type, CommandHandler> _handlers;

    /// <param name="assemblies">Where the handler classes are.</param>
    public CommandTable(IEnumerable<Assembly> assemblies) => _handlers = assemblies
        .SelectMany(assembly => assembly.GetTypes())
        .Where(type => type is { IsAbstract: false, IsGenericTypeDefinition: false } && type.IsSubclassOf(typeof(CommandHandler)))
        .Select(type => (CommandHandler)Activator.CreateInstance(type, nonPublic: true)!)
        .ToDictionary(handler => handler.RequestType);

    public CommandHandler? Find(Type requestType) => _handlers.GetValueOrDefault(requestType);
}
