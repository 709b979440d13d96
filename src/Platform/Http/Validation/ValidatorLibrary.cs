using System.Reflection;
using Ombrel.Support;

namespace OmbrelNet.Framework
{
    /// <summary>Marks a static function that throws when the object it is given is not right.</summary>
    [AttributeUsage(AttributeTargets.Method)]
    public sealed class ValidatorAttribute : Attribute
    {
        /// <summary>Of several validators for one type, the highest counts.</summary>
        public int Priority { get; set; }
    }

    public interface IValidatorLibrary
    {
        /// <summary>Runs the validator for exactly this type of object, if there is one, and lets its exception through.</summary>
        void Validate(object subject);
    }
}

namespace OmbrelNet.Framework.Implementation
{
    /// <summary>Finds the validators that the libraries declare beside their records.</summary>
    [Service(typeof(IValidatorLibrary))]
    public sealed class ValidatorLibrary : IValidatorLibrary
    {
        private readonly IServiceProvider _services;
        private readonly Task<Dictionary<Type, MethodInfo>> _validators;

        [Inject]
        public ValidatorLibrary(IServiceProvider services, IReflector reflector)
        {
            _services = services;
            _validators = Task.Run(async () => Sort(await reflector.GetTypesAsync().ConfigureAwait(false)));
        }

        public void Validate(object subject)
        {
            ArgumentNullException.ThrowIfNull(subject);
            if (_validators.GetAwaiter().GetResult().TryGetValue(subject.GetType(), out var validator))
            {
                var services = validator.GetParameters().Skip(1).Select(parameter => FindService(parameter.ParameterType));
                validator.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [subject, .. services], null);
            }
        }

        private static Dictionary<Type, MethodInfo> Sort(IReadOnlyList<Type> types)
        {
            var validators = new Dictionary<Type, MethodInfo>();
            foreach (var found in types.SelectMany(static type => type.GetMethods(BindingFlags.Public | BindingFlags.Static)))
            {
                if (found.GetCustomAttribute<ValidatorAttribute>() is not { Priority: var priority })
                {
                    continue;
                }

                var type = found.GetParameters().FirstOrDefault()?.ParameterType ?? throw new InvalidOperationException(
                    "A validator method must have at least 1 parameter, the type of the object to be validated.");
                var rival = validators.GetValueOrDefault(type)?.GetCustomAttribute<ValidatorAttribute>()!.Priority;
                if (rival == priority)
                {
                    throw new InvalidOperationException(
                        $"Attempted to add two validators of the same priority {priority} for type \"{type.Name}\".");
                }

                if (rival == null || rival < priority)
                {
                    validators[type] = found;
                }
            }

            return validators;
        }

        private object FindService(Type type) => _services.GetService(type) ?? throw new ArgumentException(
            $"Validator extra parameter type \"{type.Name}\" could not be found in the service provider.");
    }
}
