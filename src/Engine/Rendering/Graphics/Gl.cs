using System.Runtime.InteropServices;

namespace Sixfold.Engine;

/// <summary>
/// The calls of OpenGL 3.3 that drawing needs beyond what the window's library offers: many samples, depth comparison,
/// uniform blocks, instances. Loaded from the system's own library once a window is open.
/// </summary>
internal static unsafe class Gl
{
    public const uint DepthBufferBit = 0x100;
    public const uint ColorBufferBit = 0x4000;
    public const uint Triangles = 4;
    public const uint Zero = 0;
    public const uint One = 1;
    public const uint SrcAlpha = 0x302;
    public const uint OneMinusSrcAlpha = 0x303;
    public const uint Front = 0x404;
    public const uint Back = 0x405;
    public const uint DepthTest = 0xB71;
    public const uint Blend = 0xBE2;
    public const uint CullFaceTest = 0xB44;
    public const uint ScissorTest = 0xC11;
    public const uint PolygonOffsetFill = 0x8037;
    public const uint LessEqual = 0x203;
    public const uint UnsignedByte = 0x1401;
    public const uint UnsignedShort = 0x1403;
    public const uint UnsignedInt = 0x1405;
    public const uint Float = 0x1406;
    public const uint Int2101010Rev = 0x8D9F;
    public const uint Rgba = 0x1908;
    public const uint Rgba8 = 0x8058;
    public const uint DepthComponent = 0x1902;
    public const uint DepthComponent24 = 0x81A6;
    public const uint Texture2D = 0xDE1;
    public const uint Texture0 = 0x84C0;
    public const uint TextureMagFilter = 0x2800;
    public const uint TextureMinFilter = 0x2801;
    public const uint TextureWrapS = 0x2802;
    public const uint TextureWrapT = 0x2803;
    public const uint TextureBaseLevel = 0x813C;
    public const uint TextureCompareMode = 0x884C;
    public const uint TextureCompareFunc = 0x884D;
    public const uint CompareRefToTexture = 0x884E;
    public const uint Nearest = 0x2600;
    public const uint Linear = 0x2601;
    public const uint LinearMipmapLinear = 0x2703;
    public const uint Repeat = 0x2901;
    public const uint ClampToEdge = 0x812F;
    public const uint ArrayBuffer = 0x8892;
    public const uint ElementArrayBuffer = 0x8893;
    public const uint UniformBuffer = 0x8A11;
    public const uint StreamDraw = 0x88E0;
    public const uint StaticDraw = 0x88E4;
    public const uint FragmentShader = 0x8B30;
    public const uint VertexShader = 0x8B31;
    public const uint CompileStatus = 0x8B81;
    public const uint LinkStatus = 0x8B82;
    public const uint InfoLogLength = 0x8B84;
    public const uint Framebuffer = 0x8D40;
    public const uint ReadFramebuffer = 0x8CA8;
    public const uint DrawFramebuffer = 0x8CA9;
    public const uint ColorAttachment0 = 0x8CE0;
    public const uint DepthAttachment = 0x8D00;
    public const uint FramebufferComplete = 0x8CD5;
    public const uint Renderbuffer = 0x8D41;
    public const uint UniformBufferOffsetAlignment = 0x8A34;
    public const uint Renderer = 0x1F01;
    public const uint PackRowLength = 0xD02;
    public const uint TimeElapsed = 0x88BF;
    public const uint QueryResult = 0x8866;
    public const uint QueryResultAvailable = 0x8867;

    public static delegate* unmanaged<uint, void> Enable;
    public static delegate* unmanaged<uint, void> Disable;
    public static delegate* unmanaged<byte, void> DepthMask;
    public static delegate* unmanaged<uint, void> DepthFunc;
    public static delegate* unmanaged<uint, void> CullFace;
    public static delegate* unmanaged<uint, uint, void> BlendFunc;
    public static delegate* unmanaged<uint, uint, uint, uint, void> BlendFuncSeparate;
    public static delegate* unmanaged<float, float, float, float, void> ClearColor;
    public static delegate* unmanaged<uint, void> Clear;
    public static delegate* unmanaged<int, int, int, int, void> Viewport;
    public static delegate* unmanaged<int, int, int, int, void> Scissor;
    public static delegate* unmanaged<float, float, void> PolygonOffset;
    public static delegate* unmanaged<uint, void> ActiveTexture;
    public static delegate* unmanaged<int, uint*, void> GenTextures;
    public static delegate* unmanaged<int, uint*, void> DeleteTextures;
    public static delegate* unmanaged<uint, uint, void> BindTexture;
    public static delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> TexImage2D;
    public static delegate* unmanaged<uint, uint, int, void> TexParameteri;
    public static delegate* unmanaged<uint, void> GenerateMipmap;
    public static delegate* unmanaged<int, int, int, int, uint, uint, void*, void> ReadPixels;
    public static delegate* unmanaged<void> Flush;
    public static delegate* unmanaged<uint, int, void> PixelStorei;
    public static delegate* unmanaged<int, uint*, void> GenBuffers;
    public static delegate* unmanaged<int, uint*, void> DeleteBuffers;
    public static delegate* unmanaged<uint, uint, void> BindBuffer;
    public static delegate* unmanaged<uint, nint, void*, uint, void> BufferData;
    public static delegate* unmanaged<uint, nint, nint, void*, void> BufferSubData;
    public static delegate* unmanaged<uint, uint, uint, nint, nint, void> BindBufferRange;
    public static delegate* unmanaged<int, uint*, void> GenVertexArrays;
    public static delegate* unmanaged<int, uint*, void> DeleteVertexArrays;
    public static delegate* unmanaged<uint, void> BindVertexArray;
    public static delegate* unmanaged<uint, void> EnableVertexAttribArray;
    public static delegate* unmanaged<uint, int, uint, byte, int, void*, void> VertexAttribPointer;
    public static delegate* unmanaged<uint, int, uint, int, void*, void> VertexAttribIPointer;
    public static delegate* unmanaged<uint, uint> CreateShader;
    public static delegate* unmanaged<uint, int, byte**, int*, void> ShaderSource;
    public static delegate* unmanaged<uint, void> CompileShader;
    public static delegate* unmanaged<uint, uint, int*, void> GetShaderiv;
    public static delegate* unmanaged<uint, int, int*, byte*, void> GetShaderInfoLog;
    public static delegate* unmanaged<uint, void> DeleteShader;
    public static delegate* unmanaged<uint> CreateProgram;
    public static delegate* unmanaged<uint, uint, void> AttachShader;
    public static delegate* unmanaged<uint, void> LinkProgram;
    public static delegate* unmanaged<uint, uint, int*, void> GetProgramiv;
    public static delegate* unmanaged<uint, int, int*, byte*, void> GetProgramInfoLog;
    public static delegate* unmanaged<uint, void> DeleteProgram;
    public static delegate* unmanaged<uint, void> UseProgram;
    public static delegate* unmanaged<uint, byte*, int> GetUniformLocation;
    public static delegate* unmanaged<uint, byte*, uint> GetUniformBlockIndex;
    public static delegate* unmanaged<uint, uint, uint, void> UniformBlockBinding;
    public static delegate* unmanaged<int, int, void> Uniform1i;
    public static delegate* unmanaged<int, float, void> Uniform1f;
    public static delegate* unmanaged<int, float, float, void> Uniform2f;
    public static delegate* unmanaged<int, float, float, float, void> Uniform3f;
    public static delegate* unmanaged<int, float, float, float, float, void> Uniform4f;
    public static delegate* unmanaged<int, int, float*, void> Uniform4fv;
    public static delegate* unmanaged<uint, int, uint, void*, void> DrawElements;
    public static delegate* unmanaged<uint, int, uint, void*, int, void> DrawElementsInstanced;
    public static delegate* unmanaged<uint, int, int, void> DrawArrays;
    public static delegate* unmanaged<uint, int, uint, void*, int, void> DrawElementsBaseVertex;
    public static delegate* unmanaged<int, int, byte, float*, void> UniformMatrix4fv;
    public static delegate* unmanaged<int, uint*, void> GenFramebuffers;
    public static delegate* unmanaged<int, uint*, void> DeleteFramebuffers;
    public static delegate* unmanaged<uint, uint, void> BindFramebuffer;
    public static delegate* unmanaged<uint, uint, uint, uint, int, void> FramebufferTexture2D;
    public static delegate* unmanaged<uint, uint, uint, uint, void> FramebufferRenderbuffer;
    public static delegate* unmanaged<uint, uint> CheckFramebufferStatus;
    public static delegate* unmanaged<int, uint*, void> GenRenderbuffers;
    public static delegate* unmanaged<int, uint*, void> DeleteRenderbuffers;
    public static delegate* unmanaged<uint, uint, void> BindRenderbuffer;
    public static delegate* unmanaged<uint, int, uint, int, int, void> RenderbufferStorageMultisample;
    public static delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void> BlitFramebuffer;
    public static delegate* unmanaged<uint, void> DrawBuffer;
    public static delegate* unmanaged<uint, void> ReadBuffer;
    public static delegate* unmanaged<uint, int*, void> GetIntegerv;
    public static delegate* unmanaged<uint, byte*> GetString;
    public static delegate* unmanaged<int, uint*, void> GenQueries;
    public static delegate* unmanaged<uint, uint, void> BeginQuery;
    public static delegate* unmanaged<uint, void> EndQuery;
    public static delegate* unmanaged<uint, uint, uint*, void> GetQueryObjectuiv;

    private static nint library;
    private static delegate* unmanaged<byte*, nint> findExtension;

    public static bool IsLoaded { get; private set; }

    /// <summary>
    /// Counts the windows opened so far. Everything on the graphics card ends with its window, so objects that outlive one compare this
    /// number and begin anew.
    /// </summary>
    public static int Generation { get; private set; } = 1;

    /// <summary>Name of the graphics card, or of the software that stands in for one.</summary>
    public static string RendererName => Marshal.PtrToStringUTF8((nint)GetString(Renderer)) ?? "";

    public static void Load()
    {
        if (IsLoaded)
            return;
        OpenLibrary();
        Enable = (delegate* unmanaged<uint, void>)Find("glEnable");
        Disable = (delegate* unmanaged<uint, void>)Find("glDisable");
        DepthMask = (delegate* unmanaged<byte, void>)Find("glDepthMask");
        DepthFunc = (delegate* unmanaged<uint, void>)Find("glDepthFunc");
        CullFace = (delegate* unmanaged<uint, void>)Find("glCullFace");
        BlendFunc = (delegate* unmanaged<uint, uint, void>)Find("glBlendFunc");
        BlendFuncSeparate = (delegate* unmanaged<uint, uint, uint, uint, void>)Find("glBlendFuncSeparate");
        ClearColor = (delegate* unmanaged<float, float, float, float, void>)Find("glClearColor");
        Clear = (delegate* unmanaged<uint, void>)Find("glClear");
        Viewport = (delegate* unmanaged<int, int, int, int, void>)Find("glViewport");
        Scissor = (delegate* unmanaged<int, int, int, int, void>)Find("glScissor");
        PolygonOffset = (delegate* unmanaged<float, float, void>)Find("glPolygonOffset");
        ActiveTexture = (delegate* unmanaged<uint, void>)Find("glActiveTexture");
        GenTextures = (delegate* unmanaged<int, uint*, void>)Find("glGenTextures");
        DeleteTextures = (delegate* unmanaged<int, uint*, void>)Find("glDeleteTextures");
        BindTexture = (delegate* unmanaged<uint, uint, void>)Find("glBindTexture");
        TexImage2D = (delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void>)Find("glTexImage2D");
        TexParameteri = (delegate* unmanaged<uint, uint, int, void>)Find("glTexParameteri");
        GenerateMipmap = (delegate* unmanaged<uint, void>)Find("glGenerateMipmap");
        ReadPixels = (delegate* unmanaged<int, int, int, int, uint, uint, void*, void>)Find("glReadPixels");
        Flush = (delegate* unmanaged<void>)Find("glFlush");
        PixelStorei = (delegate* unmanaged<uint, int, void>)Find("glPixelStorei");
        GenBuffers = (delegate* unmanaged<int, uint*, void>)Find("glGenBuffers");
        DeleteBuffers = (delegate* unmanaged<int, uint*, void>)Find("glDeleteBuffers");
        BindBuffer = (delegate* unmanaged<uint, uint, void>)Find("glBindBuffer");
        BufferData = (delegate* unmanaged<uint, nint, void*, uint, void>)Find("glBufferData");
        BufferSubData = (delegate* unmanaged<uint, nint, nint, void*, void>)Find("glBufferSubData");
        BindBufferRange = (delegate* unmanaged<uint, uint, uint, nint, nint, void>)Find("glBindBufferRange");
        GenVertexArrays = (delegate* unmanaged<int, uint*, void>)Find("glGenVertexArrays");
        DeleteVertexArrays = (delegate* unmanaged<int, uint*, void>)Find("glDeleteVertexArrays");
        BindVertexArray = (delegate* unmanaged<uint, void>)Find("glBindVertexArray");
        EnableVertexAttribArray = (delegate* unmanaged<uint, void>)Find("glEnableVertexAttribArray");
        VertexAttribPointer = (delegate* unmanaged<uint, int, uint, byte, int, void*, void>)Find("glVertexAttribPointer");
        VertexAttribIPointer = (delegate* unmanaged<uint, int, uint, int, void*, void>)Find("glVertexAttribIPointer");
        CreateShader = (delegate* unmanaged<uint, uint>)Find("glCreateShader");
        ShaderSource = (delegate* unmanaged<uint, int, byte**, int*, void>)Find("glShaderSource");
        CompileShader = (delegate* unmanaged<uint, void>)Find("glCompileShader");
        GetShaderiv = (delegate* unmanaged<uint, uint, int*, void>)Find("glGetShaderiv");
        GetShaderInfoLog = (delegate* unmanaged<uint, int, int*, byte*, void>)Find("glGetShaderInfoLog");
        DeleteShader = (delegate* unmanaged<uint, void>)Find("glDeleteShader");
        CreateProgram = (delegate* unmanaged<uint>)Find("glCreateProgram");
        AttachShader = (delegate* unmanaged<uint, uint, void>)Find("glAttachShader");
        LinkProgram = (delegate* unmanaged<uint, void>)Find("glLinkProgram");
        GetProgramiv = (delegate* unmanaged<uint, uint, int*, void>)Find("glGetProgramiv");
        GetProgramInfoLog = (delegate* unmanaged<uint, int, int*, byte*, void>)Find("glGetProgramInfoLog");
        DeleteProgram = (delegate* unmanaged<uint, void>)Find("glDeleteProgram");
        UseProgram = (delegate* unmanaged<uint, void>)Find("glUseProgram");
        GetUniformLocation = (delegate* unmanaged<uint, byte*, int>)Find("glGetUniformLocation");
        GetUniformBlockIndex = (delegate* unmanaged<uint, byte*, uint>)Find("glGetUniformBlockIndex");
        UniformBlockBinding = (delegate* unmanaged<uint, uint, uint, void>)Find("glUniformBlockBinding");
        Uniform1i = (delegate* unmanaged<int, int, void>)Find("glUniform1i");
        Uniform1f = (delegate* unmanaged<int, float, void>)Find("glUniform1f");
        Uniform2f = (delegate* unmanaged<int, float, float, void>)Find("glUniform2f");
        Uniform3f = (delegate* unmanaged<int, float, float, float, void>)Find("glUniform3f");
        Uniform4f = (delegate* unmanaged<int, float, float, float, float, void>)Find("glUniform4f");
        Uniform4fv = (delegate* unmanaged<int, int, float*, void>)Find("glUniform4fv");
        DrawElements = (delegate* unmanaged<uint, int, uint, void*, void>)Find("glDrawElements");
        DrawElementsInstanced = (delegate* unmanaged<uint, int, uint, void*, int, void>)Find("glDrawElementsInstanced");
        DrawElementsBaseVertex = (delegate* unmanaged<uint, int, uint, void*, int, void>)Find("glDrawElementsBaseVertex");
        UniformMatrix4fv = (delegate* unmanaged<int, int, byte, float*, void>)Find("glUniformMatrix4fv");
        DrawArrays = (delegate* unmanaged<uint, int, int, void>)Find("glDrawArrays");
        GenFramebuffers = (delegate* unmanaged<int, uint*, void>)Find("glGenFramebuffers");
        DeleteFramebuffers = (delegate* unmanaged<int, uint*, void>)Find("glDeleteFramebuffers");
        BindFramebuffer = (delegate* unmanaged<uint, uint, void>)Find("glBindFramebuffer");
        FramebufferTexture2D = (delegate* unmanaged<uint, uint, uint, uint, int, void>)Find("glFramebufferTexture2D");
        FramebufferRenderbuffer = (delegate* unmanaged<uint, uint, uint, uint, void>)Find("glFramebufferRenderbuffer");
        CheckFramebufferStatus = (delegate* unmanaged<uint, uint>)Find("glCheckFramebufferStatus");
        GenRenderbuffers = (delegate* unmanaged<int, uint*, void>)Find("glGenRenderbuffers");
        DeleteRenderbuffers = (delegate* unmanaged<int, uint*, void>)Find("glDeleteRenderbuffers");
        BindRenderbuffer = (delegate* unmanaged<uint, uint, void>)Find("glBindRenderbuffer");
        RenderbufferStorageMultisample = (delegate* unmanaged<uint, int, uint, int, int, void>)Find("glRenderbufferStorageMultisample");
        BlitFramebuffer = (delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void>)Find("glBlitFramebuffer");
        DrawBuffer = (delegate* unmanaged<uint, void>)Find("glDrawBuffer");
        ReadBuffer = (delegate* unmanaged<uint, void>)Find("glReadBuffer");
        GetIntegerv = (delegate* unmanaged<uint, int*, void>)Find("glGetIntegerv");
        GetString = (delegate* unmanaged<uint, byte*>)Find("glGetString");
        GenQueries = (delegate* unmanaged<int, uint*, void>)Find("glGenQueries");
        BeginQuery = (delegate* unmanaged<uint, uint, void>)Find("glBeginQuery");
        EndQuery = (delegate* unmanaged<uint, void>)Find("glEndQuery");
        GetQueryObjectuiv = (delegate* unmanaged<uint, uint, uint*, void>)Find("glGetQueryObjectuiv");
        IsLoaded = true;
    }

    /// <summary>An empty picture, smooth between its pixels and without repeats. It stays bound.</summary>
    public static uint MakeTexture(int width, int height, uint format, uint channels, uint type)
    {
        uint id;
        GenTextures(1, &id);
        BindTexture(Texture2D, id);
        TexImage2D(Texture2D, 0, (int)format, width, height, 0, channels, type, null);
        TexParameteri(Texture2D, TextureMinFilter, (int)Linear);
        TexParameteri(Texture2D, TextureMagFilter, (int)Linear);
        TexParameteri(Texture2D, TextureWrapS, (int)ClampToEdge);
        TexParameteri(Texture2D, TextureWrapT, (int)ClampToEdge);
        return id;
    }

    /// <summary>Stays bound.</summary>
    public static uint MakeFramebuffer()
    {
        uint id;
        GenFramebuffers(1, &id);
        BindFramebuffer(Framebuffer, id);
        return id;
    }

    /// <summary>Stays bound.</summary>
    public static uint MakeVertexArray()
    {
        uint id;
        GenVertexArrays(1, &id);
        BindVertexArray(id);
        return id;
    }

    /// <summary>Stays bound to its kind of use, such as <see cref="ArrayBuffer"/>.</summary>
    public static uint MakeBuffer(uint use)
    {
        uint id;
        GenBuffers(1, &id);
        BindBuffer(use, id);
        return id;
    }

    public static void OnWindowClosed()
    {
        Generation++;
        GraphicsTrash.Forget();
    }

    private static void OpenLibrary()
    {
        if (OperatingSystem.IsWindows())
        {
            library = NativeLibrary.Load("opengl32.dll");
            findExtension = (delegate* unmanaged<byte*, nint>)NativeLibrary.GetExport(library, "wglGetProcAddress");
        }
        else if (OperatingSystem.IsMacOS())
        {
            library = NativeLibrary.Load("/System/Library/Frameworks/OpenGL.framework/OpenGL");
        }
        else
        {
            library = NativeLibrary.Load("libGL.so.1");
            findExtension = (delegate* unmanaged<byte*, nint>)NativeLibrary.GetExport(library, "glXGetProcAddressARB");
        }
    }

    private static nint Find(string name)
    {
        // Windows exports only the oldest calls; the others exist for the open window alone.
        if (NativeLibrary.TryGetExport(library, name, out var address))
            return address;
        if (findExtension is not null)
        {
            var text = stackalloc byte[name.Length + 1];
            for (var i = 0; i < name.Length; i++)
                text[i] = (byte)name[i];
            text[name.Length] = 0;
            address = findExtension(text);
        }
        return address != 0 ? address : throw new InvalidOperationException($"The graphics driver lacks {name}: OpenGL 3.3 is needed.");
    }
}
