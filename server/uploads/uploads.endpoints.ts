/**
 * The endpoints for uploads. The app uploads files to one of two cloud services, OSS and Qiniu. First, the platform's
 * server gives it a signed policy, which says what the user may upload. The app then sends the file with this policy to
 * the service, which checks the signature.
 *
 * The endpoints with a `raw` handler stand for the cloud services.
 */

import { createHmac } from 'node:crypto'
import { defineEndpoints, type Call } from '../core/endpoints'
import { MINUTE } from '../core/time'
import { getFileStore, readForm, storeFile } from '../database/uploads/store'

interface Policy {
  ownerId: number
  /** An ISO date. */
  expiration: string
}

const BUCKET = 'velmora-demo'
const ACCESS_KEY_ID = 'mock-server'
const POLICY_DURATION = 10 * MINUTE
const MEGABYTE = 1024 * 1024
const MAX_FILE_SIZE = 500 * MEGABYTE

export default defineEndpoints({
  // OSS

  /** The signed policy for an upload to OSS. */
  getAliOssToken: (call) => {
    // The real service reads these conditions. The mock server checks the same limits in `findOssError` and
    // `findFileError`.
    const conditions = [
      ['content-length-range', 0, MAX_FILE_SIZE],
      ['starts-with', '$key', `${BUCKET}/`],
    ]
    const policy = createPolicy(call, { conditions })
    return {
      bucketName: BUCKET,
      bucketUrl: `${call.origin}/upload/files`,
      accessKeyId: ACCESS_KEY_ID,
      policy,
      signature: signPolicy(policy, call),
    }
  },

  [`/upload/oss/${BUCKET}`]: {
    raw: async (request, call) => {
      const form = await readForm(request)
      const error = findOssError(form, call)
      if (error) {
        const headers = { 'content-type': 'application/xml' }
        return new Response(`<Error><Code>${error}</Code></Error>`, { status: 403, headers })
      }
      await storeUpload(form, getText(form, 'policy'), call)
      // The service responds with 204, unless the form asks for 200.
      const status = getText(form, 'success_action_status') === '200' ? 200 : 204
      return new Response(null, { status })
    },
  },

  // Qiniu

  /** The signed policy for an upload to Qiniu. */
  getQiniuToken: (call) => {
    const policy = createPolicy(call, { scope: BUCKET })
    return [ACCESS_KEY_ID, signPolicy(policy, call), policy].join(':')
  },

  '/upload/qiniu': {
    raw: async (request, call) => {
      const form = await readForm(request)
      const [accessKeyId, signature, policy] = getText(form, 'token').split(':')
      const error = findAccessError({ accessKeyId, signature, policy }, call) ?? findFileError(form, policy, call)
      if (error) return Response.json({ error }, { status: 401 })
      await storeUpload(form, policy, call)
      return Response.json({ key: getText(form, 'key') })
    },
  },

  // The uploaded files of both

  '/upload/files/*': {
    raw: (_request, { db, pathParam }) => {
      const file = getFileStore(db).files.get(pathParam)
      if (!file) return new Response('', { status: 404 })
      // According to its type, `Response` doesn't accept a `Buffer`.
      return new Response(new Uint8Array(file.content), { headers: { 'content-type': file.type } })
    },
  },
})

// The functions below return an error code if the service has to reject the upload.

function findOssError(form: FormData, call: Call): string | undefined {
  const accessKeyId = getText(form, 'OSSAccessKeyId')
  const signature = getText(form, 'signature')
  const policy = getText(form, 'policy')
  const accessError = findAccessError({ accessKeyId, signature, policy }, call)
  if (accessError) return accessError
  if (!getText(form, 'key').startsWith(`${BUCKET}/`)) return 'AccessDenied'
  return findFileError(form, policy, call)
}

interface Access {
  accessKeyId: string
  signature: string
  policy: string
}

function findAccessError({ accessKeyId, signature, policy }: Access, call: Call): string | undefined {
  if (accessKeyId !== ACCESS_KEY_ID) return 'InvalidAccessKeyId'
  if (!policy || signature !== signPolicy(policy, call)) return 'SignatureDoesNotMatch'
  if (Date.parse(decodePolicy(policy).expiration) < call.db.now()) return 'PolicyExpired'
  return undefined
}

function findFileError(form: FormData, policy: string, { db }: Call): string | undefined {
  const key = getText(form, 'key')
  const file = form.get('file')
  if (!key || !(file instanceof Blob)) return 'MissingFile'
  if (file.size > MAX_FILE_SIZE) return 'EntityTooLarge'
  const existingFile = getFileStore(db).files.get(key)
  const isOwnedByOther = existingFile !== undefined && existingFile.ownerId !== decodePolicy(policy).ownerId
  return isOwnedByOther ? 'FileAlreadyExists' : undefined
}

/** Stores the uploaded file. `findFileError` has already made sure that the form contains one. */
const storeUpload = (form: FormData, policy: string, { db }: Call) =>
  storeFile(db, getText(form, 'key'), decodePolicy(policy).ownerId, form.get('file') as Blob)

/** What a policy allows: OSS reads `conditions`, and Qiniu reads `scope`. */
type PolicyRules = { conditions: unknown[] } | { scope: string }

/** Creates the policy for the user who is logged in, encoded as the cloud services require. */
function createPolicy({ db, requireUser }: Call, rules: PolicyRules): string {
  const policy: Policy = {
    ownerId: requireUser().userId,
    expiration: new Date(db.now() + POLICY_DURATION).toISOString(),
    ...rules,
  }
  return Buffer.from(JSON.stringify(policy)).toString('base64')
}

const decodePolicy = (policy: string) => JSON.parse(Buffer.from(policy, 'base64').toString()) as Policy

const signPolicy = (policy: string, { db }: Call) =>
  createHmac('sha1', getFileStore(db).secret).update(policy).digest('base64')

const getText = (form: FormData, name: string) => String(form.get(name) ?? '')
