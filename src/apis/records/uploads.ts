/** What the server allows the object store to take from this member. */
export interface UploadPass {
  bucketName: string
  bucketUrl: string
  accessKeyId: string
  policy: string
  signature: string
}
