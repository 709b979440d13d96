/*
 * Works out what the writers need to know about one authored field or property. Of asks ValueModel
 * how the type is read and copied, checks that the member can be set, and decides whether a value
 * is required. A member that fails a check adds a line to the caller's fault list and yields null.
 */
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Kelvar.Generators.Components
{
    /// <summary>One authored member: the expressions that read, set and copy it.</summary>
    internal sealed class MemberModel
    {
        private MemberModel(string name, string type, ValueModel value, bool isRequired, bool isEvent, string rules)
        {
            Name = name;
            Type = type;
            Value = value;
            IsRequired = isRequired;
            IsEvent = isEvent;
            Rules = rules;
        }

        public string Name { get; }

        public string Type { get; }

        public ValueModel Value { get; }

        /// <summary>A reference that the class takes for granted.</summary>
        public bool IsRequired { get; }

        /// <summary>An event of a widget: it stays, and templates add listeners to it.</summary>
        public bool IsEvent { get; }

        /// <summary>What else must hold for the value, as new-expressions.</summary>
        public string Rules { get; }

        public static MemberModel? Of(ISymbol member, List<string> faults)
        {
            var type = member is IFieldSymbol field ? field.Type : ((IPropertySymbol)member).Type;
            var isEvent = type.Name == "WidgetEvent";
            if (ValueModel.Of(type) is not { } value)
            {
                faults.Add($"{member.ContainingType.Name}.{member.Name}: a template cannot hold a {type.ToDisplayString()}");
                return null;
            }

            // Events are exempt because they are never replaced, so they may be read-only.
            if (!isEvent && member is IPropertySymbol { SetMethod: null } or IFieldSymbol { IsReadOnly: true })
            {
                faults.Add($"{member.ContainingType.Name}.{member.Name} must be writable to be authored");
                return null;
            }

            // Required means a reference type not marked nullable and without a start value. So a
            // plain "Label _selected" is required, while "GameObject? _off" and a list that starts
            // as [] are not. Types from code without nullable annotations count as required too.
            var isRequired = type.IsReferenceType && type.NullableAnnotation != NullableAnnotation.Annotated
                && !isEvent && !Symbols.HasStartValue(member);
            return new MemberModel(member.Name, type.ToDisplayString(Symbols.FullName), value, isRequired, isEvent, RulesOf(member));
        }

        /// <summary>
        /// Writes each rule attribute back as the expression that creates it, such as "new
        /// global::Kelvar.SpanAttribute(1, 5) {  }", where the empty braces are still valid. Only
        /// attributes that derive directly from the rule class are picked up.
        /// </summary>
        private static string RulesOf(ISymbol member) => string.Join(", ",
            from attribute in member.GetAttributes()
            where attribute.AttributeClass?.BaseType is { } kind && Symbols.IsEngineType(kind, "AuthoredRuleAttribute")
            let arguments = string.Join(", ", attribute.ConstructorArguments.Select(value => value.ToCSharpString()))
            let named = string.Join(", ", attribute.NamedArguments.Select(value => $"{value.Key} = {Constant(value.Value)}"))
            select $"new {attribute.AttributeClass!.ToDisplayString(Symbols.FullName)}({arguments}) {{ {named} }}");

        /// <summary>
        /// Roslyn prints an array in braces, which after "Name =" would mean adding to a
        /// collection, so arrays are written in square brackets.
        /// </summary>
        private static string Constant(TypedConstant value) => value.Kind == TypedConstantKind.Array
            ? "[" + string.Join(", ", value.Values.Select(item => item.ToCSharpString())) + "]"
            : value.ToCSharpString();
    }
}
