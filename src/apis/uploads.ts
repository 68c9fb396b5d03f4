/** The endpoint that permits an upload. */

import { endpoint } from './endpoint'
import type { UploadPass } from './records/uploads'

export const getAliOssToken = endpoint<UploadPass>('/vlmr/web/getAliOssSignature')
