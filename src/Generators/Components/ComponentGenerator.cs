/*
 * Finds class declarations that are components or have authored members and describes each as a
 * ClassModel. From there the path splits: one output reports faults and adds a source per class,
 * the other collects the table entries of all classes into a single source. Both work only on
 * compared text, so an edit that leaves a model equal causes no new output.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Kelvar.Generators.Components
{
    /// <summary>
    /// Gives every component its authored members for templates: how each is read, set and copied. And writes the table by which
    /// templates find the components of an assembly, so that nothing is searched at run time.
    /// </summary>
    [Generator]
    public sealed class ComponentGenerator : IIncrementalGenerator
    {
        private static readonly DiagnosticDescriptor Fault = new(
            "AUTH001", "Authored member that no template can fill", "{0}", "Templates", DiagnosticSeverity.Error, isEnabledByDefault: true);

        public void Initialize(IncrementalGeneratorInitializationContext context)
        {
            var classes = context.SyntaxProvider.CreateSyntaxProvider(
                    (node, _) => node is ClassDeclarationSyntax,
                    (found, _) => Describe(found))
                .Where(found => found is not null)
                .Select((found, _) => found!);

            context.RegisterSourceOutput(classes, (output, type) =>
            {
                // Splitting an empty string yields one empty item, which the filter removes. The
                // diagnostics have no location, so the text itself has to name the class.
                foreach (var fault in type.Faults.Split('\n').Where(fault => fault != ""))
                {
                    output.ReportDiagnostic(Diagnostic.Create(Fault, null, fault));
                }

                if (type.Members != "")
                {
                    output.AddSource(type.FileName + ".Authored.g.cs", type.Members);
                }
            });

            // Only the assembly name is taken from the compilation; combining with the whole
            // compilation would rewrite the table at every edit.
            var table = classes.Where(type => type.Entry != "").Collect().Combine(context.CompilationProvider.Select((all, _) => all.AssemblyName));
            context.RegisterSourceOutput(table, (output, source) => WriteTable(output, source.Left, source.Right ?? ""));
        }

        private static ClassModel? Describe(GeneratorSyntaxContext context)
        {
            // A partial class is visited once per declaration, but only its first one counts.
            // Otherwise the same file name would be added twice, which Roslyn rejects with an
            // exception.
            return context.SemanticModel.GetDeclaredSymbol(context.Node) is INamedTypeSymbol type
                && type.DeclaringSyntaxReferences[0].GetSyntax() == context.Node
                && (Symbols.IsComponent(type) || Symbols.AuthoredMembersOf(type).Any())
                ? ClassModel.Of(type)
                : null;
        }

        private static void WriteTable(SourceProductionContext output, ImmutableArray<ClassModel> types, string assembly)
        {
            if (!types.IsEmpty)
            {
                output.AddSource("ComponentTable.g.cs", TableWriter.Write(types, assembly));
            }
        }
    }
}
