using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelvar.Engine;

/// <summary>Draws with the graphics card, through OpenGL.</summary>
internal sealed unsafe class GlSurface : WindowSurface
{
    private const uint Rgba8 = 0x8058;
    private const uint RendererName = 0x1F01;
    private const int StencilBits = 8;

    /// <summary>Drivers that let the processor imitate a graphics card. It draws much faster without them.</summary>
    private static readonly string[] Imitations = ["llvmpipe", "softpipe", "SwiftShader", "Basic Render", "Software Renderer"];

    /// <summary>Linux reaches a graphics card through one of these.</summary>
    private static readonly string[] CardDevices = ["/dev/dri", "/dev/nvidiactl", "/dev/dxg"];

    private readonly SDL_Window* _window;
    private readonly SDL_GLContextState* _gl;
    private GRBackendRenderTarget? _target;
    private SKSurface? _surface;

    private GlSurface(SDL_Window* window, SDL_GLContextState* gl, GRContext graphics)
    {
        _window = window;
        _gl = gl;
        Graphics = graphics;
    }

    public override GRContext Graphics { get; }

    public override string Description => "OpenGL";

    /// <summary>False where it is plain without loading a driver, which takes its time and a lot of memory.</summary>
    public static bool MayHaveCard => !OperatingSystem.IsLinux() || CardDevices.Any(Path.Exists);

    /// <summary>Set before the window is made.</summary>
    public static void RequestFormat()
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 2);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, StencilBits);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
    }

    /// <summary>A surface for the window, or null when the machine has no usable OpenGL.</summary>
    public static GlSurface? TryCreate(SDL_Window* window, bool takesImitation)
    {
        var gl = SDL_GL_CreateContext(window);
        if (gl is null)
        {
            return null;
        }

        using var functions = GRGlInterface.Create(FindFunction);
        if (functions is null || (!takesImitation && IsImitated()) || GRContext.CreateGl(functions) is not { } graphics)
        {
            SDL_GL_DestroyContext(gl);
            return null;
        }

        SDL_GL_SetSwapInterval(1);
        return new GlSurface(window, gl, graphics);
    }

    public override SKSurface Begin(int width, int height)
    {
        if (_surface is null || _target!.Width != width || _target.Height != height)
        {
            _surface?.Dispose();
            _target?.Dispose();
            _target = new GRBackendRenderTarget(width, height, 0, StencilBits, new GRGlFramebufferInfo(0, Rgba8));
            _surface = SKSurface.Create(Graphics, _target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888)
                ?? throw new UserErrorException($"The window cannot be drawn at {width} x {height}. Start with --software.");
        }

        return _surface;
    }

    public override void Present()
    {
        Graphics.Flush();
        SDL_GL_SwapWindow(_window);
    }

    public override void Dispose()
    {
        _surface?.Dispose();
        _target?.Dispose();
        Graphics.Dispose();
        SDL_GL_DestroyContext(_gl);
    }

    private static bool IsImitated()
    {
        var getString = (delegate* unmanaged<uint, nint>)FindFunction("glGetString");
        return Marshal.PtrToStringUTF8(getString(RendererName)) is { } name && Imitations.Any(name.Contains);
    }

    /// <summary>The drawing library also asks for functions of another window system, which crash when this one answers.</summary>
    private static nint FindFunction(string name) =>
        name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name);
}
