using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The resource cards that no screen uses. They are handed out inactive; screens take theirs through a <see cref="LocalResourceCardPool"/>.</summary>
public sealed class ResourceCardPool(PoolInfo<ResourceCardUI> info, int initialCapacity)
    : GenericPool<ResourceCardUI>(info.Create, null, info.Park, initialCapacity), IResource;
