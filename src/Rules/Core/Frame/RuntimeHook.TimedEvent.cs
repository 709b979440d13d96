using System.Collections;
using Kelvar.Engine;

namespace Zodireru.Toolbox;

public sealed partial class RuntimeHook
{
    /// <summary>Repeats an action after every so many seconds of game time, until it is disposed.</summary>
    public sealed class TimedEvent : IDisposable
    {
        private readonly Routine? _routine;

        /// <param name="action">What to repeat.</param>
        /// <param name="delay">Seconds of game time between two runs.</param>
        /// <param name="firstInvoke">Whether the first run happens now.</param>
        public TimedEvent(Action action, float delay, bool firstInvoke)
        {
            _routine = StartRoutine(Repeat(action, delay, firstInvoke));
        }

        public void Dispose() => StopRoutine(_routine);

        private static IEnumerator Repeat(Action action, float delay, bool firstInvoke)
        {
            if (firstInvoke)
            {
                action();
            }

            var wait = new WaitForSeconds(delay);
            while (true)
            {
                yield return wait;
                action();
            }
        }
    }
}
