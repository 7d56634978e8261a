using Microsoft.AspNetCore.Http.Metadata;

namespace Gridwise.Server.Running;

/// <summary>The maximum size in bytes of the requests to an endpoint.</summary>
internal sealed record BodyLimit(long? MaxRequestBodySize) : IRequestSizeLimitMetadata;
