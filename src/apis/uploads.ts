/** The endpoint that allows an upload. */

import { endpoint } from './endpoint'
import type { UploadPass } from './records/uploads'

/** What the cloud storage requires for an upload: a signature and its conditions. */
export const getAliOssToken = endpoint<UploadPass>('/vlmr/web/getAliOssSignature')
