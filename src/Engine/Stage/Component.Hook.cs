/*
 * Turns the protected hooks into delegates that other engine classes pass to Run, which contains
 * their exceptions. Overridden inspects a component without calling its hooks, and FrameHookTable
 * keeps the answer per class.
 */
namespace Kelvar.Engine;

public abstract partial class Component
{
    /// <summary>Calls a hook so that its mistake is reported and does not end the frame for everyone else.</summary>
    internal static class Hook
    {
        /// <summary>
        /// Nesting inside Component gives these lambdas access to the protected hooks; the virtual
        /// call still reaches the subclass's override.
        /// </summary>
        public static readonly Action<Component> Created = static component => component.OnCreated();
        public static readonly Action<Component> Enabled = static component => component.OnEnabled();
        public static readonly Action<Component> Start = static component => component.OnStart();
        public static readonly Action<Component> Frame = static component => component.OnFrame();
        public static readonly Action<Component> Animate = static component => component.OnAnimate();
        public static readonly Action<Component> LateFrame = static component => component.OnLateFrame();
        public static readonly Action<Component> LaidOut = static component => component.OnLaidOut();
        public static readonly Action<Component> Disabled = static component => component.OnDisabled();
        public static readonly Action<Component> Destroyed = static component => component.OnDestroyed();

        /// <summary>
        /// HookList.Run resets its running flag without a finally, so it relies on hook exceptions
        /// ending here.
        /// </summary>
        public static void Run(Component component, Action<Component> hook)
        {
            try
            {
                hook(component);
            }
            catch (Exception error)
            {
                // The component stays enabled and listed, so a frame hook that keeps throwing is
                // reported again next frame.
                Stage.Current.Report($"{component} failed", error);
            }
        }

        /// <summary>Which of the per-frame hooks the component's class overrides.</summary>
        public static FrameHooks Overridden(Component component) =>
            Flag(component.OnFrame, FrameHooks.Frame)
            | Flag(component.OnAnimate, FrameHooks.Animate)
            | Flag(component.OnLateFrame, FrameHooks.LateFrame)
            | Flag(component.OnLaidOut, FrameHooks.LaidOut);

        /// <summary>
        /// A delegate made from a virtual method names the most derived override, so one inherited
        /// from an intermediate class counts too. Overriding OnFrame and OnLaidOut gives 1 | 8 = 9.
        /// </summary>
        private static FrameHooks Flag(Action hook, FrameHooks flag) =>
            hook.Method.DeclaringType == typeof(Component) ? FrameHooks.None : flag;
    }
}
