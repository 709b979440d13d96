using System.Collections;
using Kelvar.Engine;
using Ombrel.Support;

namespace OmbrelNet.Framework
{
    /// <summary>Runs routines for services that have no place on the stage. They end with the framework.</summary>
    public interface IRoutineManager
    {
        Routine StartRoutine(IEnumerator routine);

        void StopRoutine(Routine handle);
    }
}

namespace OmbrelNet.Framework.Implementation
{
    [Service(typeof(IRoutineManager))]
    [method: Inject]
    public sealed class RoutineManager(IEngineObjectManager objects) : IRoutineManager
    {
        private readonly RoutineComponent _component = objects.Object.AddComponent<RoutineComponent>();

        public Routine StartRoutine(IEnumerator routine) => _component.StartRoutine(routine);

        public void StopRoutine(Routine handle) => handle.Stop();
    }

    /// <summary>Owns the framework's routines.</summary>
    internal sealed class RoutineComponent : Component;
}
