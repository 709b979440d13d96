namespace Kelvar.Engine;

/// <summary>What templates know of a component's class. The tables of these are generated.</summary>
public sealed class ComponentType(Type type, Func<Component> create, AuthoredMember[] members, Operation[] operations)
{
    public Type Type { get; } = type;

    public IReadOnlyList<AuthoredMember> Members { get; } = members;

    public IReadOnlyList<Operation> Operations { get; } = operations;

    public Component Create() => create();

    public Operation? FindOperation(string name) => Array.Find(operations, operation => operation.Name == name);
}

/// <summary>The components of one assembly.</summary>
public interface IComponentTable
{
    IReadOnlyList<string> Names { get; }

    IReadOnlyList<string> Elements { get; }

    ComponentType? Find(string name);

    /// <summary>The names of the components that an element stands for; the first is the one it is written for.</summary>
    string[] FindElement(string element);
}

/// <summary>A method that templates and animation events can name. Its argument, if it takes one, is a text, a bool or a number.</summary>
public sealed record Operation(string Name, Type? Argument, Action<Component, object?> Call);
