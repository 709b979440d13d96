namespace Kelvar;

/// <summary>One state of a <see cref="StateMachine"/>; its identifier is its place in the machine's table.</summary>
public sealed record State(int Identifier, Action? OnUpdate = null, Action? OnEnter = null, Action? OnExit = null);
