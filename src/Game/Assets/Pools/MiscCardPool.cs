using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The cards of other rewards that no screen uses. They are handed out inactive; screens take theirs through a <see cref="LocalMiscCardPool"/>.</summary>
public sealed class MiscCardPool(PoolInfo<MiscCardUI> info, int initialCapacity)
    : GenericPool<MiscCardUI>(info.Create, null, info.Park, initialCapacity), IResource;
