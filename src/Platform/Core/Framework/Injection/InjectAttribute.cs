using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>Chooses the constructor through which a service receives the others.</summary>
[AttributeUsage(AttributeTargets.Constructor)]
public sealed class InjectAttribute : PreserveAttribute;
