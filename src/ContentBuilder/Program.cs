using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Art;

// Called by the build: content folder, folder of the bundles, folder of the conversion cache, the program's icon.
try
{
    new ContentBuild(args[0], args[1], args[2]).Run();
    ProgramIcon.Write(args[0], args[3]);
    return 0;
}
catch (ContentException mistake)
{
    Console.Error.WriteLine(mistake.Message);
    return 1;
}
