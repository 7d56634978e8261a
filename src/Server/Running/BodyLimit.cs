using Microsoft.AspNetCore.Http.Metadata;

namespace Gridwise.Server.Running;

/// <summary>How many bytes an endpoint takes at most.</summary>
internal sealed record BodyLimit(long? MaxRequestBodySize) : IRequestSizeLimitMetadata;
