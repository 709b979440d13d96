using Ombrel.LiveOps.Serialization;

namespace Ombrel.Brimlo;

/// <summary>An object inside the payload of a live event.</summary>
[SerializableTemplate]
public abstract class BrimloObject;
