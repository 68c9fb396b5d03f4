/**
 * The permission to upload a file to the object store, which keeps all pictures and videos. The app uploads directly to
 * the store, and the store checks the server's signature.
 */
export interface UploadPass {
  /** The part of the store to which the app uploads. The path of each file begins with this name, too. */
  bucketName: string
  /**
   * The URL below which everybody can load the uploaded files. The app uploads to another URL, from its configuration.
   */
  bucketUrl: string
  accessKeyId: string
  /** What may be uploaded and until when, in the object store's own format. */
  policy: string
  /** The server's signature of the `policy`. */
  signature: string
}
