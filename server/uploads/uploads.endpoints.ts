/**
 * The app uploads files to one of two cloud services, OSS and Qiniu. First, the platform's server gives it a signed
 * policy, which says what the user may upload. The app then sends the file with this policy to the service, which
 * checks the signature.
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
  getAliOssToken: (call) => {
    // The real service reads these conditions. The mock server checks the same limits in `storeOssUpload`.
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
      const error = await storeOssUpload(form, call)
      if (error) {
        const headers = { 'content-type': 'application/xml' }
        return new Response(`<Error><Code>${error}</Code></Error>`, { status: 403, headers })
      }
      // The service responds with 204, unless the form asks for another status.
      const status = getText(form, 'success_action_status') === '200' ? 200 : 204
      return new Response(null, { status })
    },
  },

  getQiniuToken: (call) => {
    const policy = createPolicy(call, { scope: BUCKET })
    return [ACCESS_KEY_ID, signPolicy(policy, call), policy].join(':')
  },

  '/upload/qiniu': {
    raw: async (request, call) => {
      const form = await readForm(request)
      const error = await storeQiniuUpload(form, call)
      return error ? Response.json({ error }, { status: 401 }) : Response.json({ key: getText(form, 'key') })
    },
  },

  '/upload/files/*': {
    raw: (_request, { db, pathParam }) => {
      const file = getFileStore(db).files.get(pathParam)
      if (!file) return new Response('', { status: 404 })
      // According to its type, `Response` doesn't accept a `Buffer`.
      return new Response(new Uint8Array(file.content), { headers: { 'content-type': file.type } })
    },
  },
})

/** Returns an error code if the upload is rejected. */
async function storeOssUpload(form: FormData, call: Call): Promise<string | undefined> {
  const policy = getText(form, 'policy')
  if (getText(form, 'OSSAccessKeyId') !== ACCESS_KEY_ID) return 'InvalidAccessKeyId'
  const policyError = findPolicyError(policy, getText(form, 'signature'), call)
  if (policyError) return policyError
  if (!getText(form, 'key').startsWith(`${BUCKET}/`)) return 'AccessDenied'
  return storeUpload(form, policy, call)
}

/** Returns an error message if the upload is rejected. */
async function storeQiniuUpload(form: FormData, call: Call): Promise<string | undefined> {
  const [accessKeyId, signature, policy] = getText(form, 'token').split(':')
  if (accessKeyId !== ACCESS_KEY_ID) return 'bad token'
  return findPolicyError(policy, signature, call) ?? storeUpload(form, policy, call)
}

/** Returns an error code if the file is missing or too large, or if it would replace the file of another user. */
async function storeUpload(form: FormData, policy: string, { db }: Call): Promise<string | undefined> {
  const key = getText(form, 'key')
  const file = form.get('file')
  if (!key || !(file instanceof Blob)) return 'MissingFile'
  if (file.size > MAX_FILE_SIZE) return 'EntityTooLarge'
  const { ownerId } = decodePolicy(policy)
  const existingFile = getFileStore(db).files.get(key)
  if (existingFile && existingFile.ownerId !== ownerId) return 'FileAlreadyExists'
  await storeFile(db, key, ownerId, file)
}

/** Creates the policy for the user who is logged in, encoded as the cloud services require. */
function createPolicy({ db, requireUser }: Call, rules: { conditions: unknown[] } | { scope: string }): string {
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

/** Returns an error code if the policy is invalid. */
function findPolicyError(policy: string, signature: string, call: Call): string | undefined {
  if (!policy || signature !== signPolicy(policy, call)) return 'SignatureDoesNotMatch'
  if (Date.parse(decodePolicy(policy).expiration) < call.db.now()) return 'PolicyExpired'
}

const getText = (form: FormData, name: string) => String(form.get(name) ?? '')
