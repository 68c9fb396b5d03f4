import { createHmac } from 'node:crypto'
import { defineEndpoints, type Call } from '../core/endpoints'
import { MINUTE } from '../core/time'
import { formOf, store, storeFile } from '../database/uploads/store'

/** The cloud's object stores: the platform hands out a pass, the store itself takes the file by its own rules. */

const BUCKET = 'velmora-demo'
const KEY_ID = 'stand-in'
const PASS_LIVES = 10 * MINUTE
const LARGEST = 500 * 1024 ** 2

const signed = (policy: string, { db }: Call) => createHmac('sha1', store(db).secret).update(policy).digest('base64')
const encoded = (policy: object) => Buffer.from(JSON.stringify(policy)).toString('base64')
const decoded = (policy: string) =>
  JSON.parse(Buffer.from(policy, 'base64').toString()) as { owner: number; expiration: string }

/** The reason to refuse a pass, if there is one. */
function refusal(policy: string, signature: string, call: Call): string | undefined {
  if (!policy || signature !== signed(policy, call)) return 'SignatureDoesNotMatch'
  if (Date.parse(decoded(policy).expiration) < call.db.now()) return 'PolicyExpired'
}

async function keep(key: string, file: unknown, policy: string, { db }: Call): Promise<string | undefined> {
  if (!key || !(file instanceof Blob)) return 'MissingFile'
  if (file.size > LARGEST) return 'EntityTooLarge'
  const { owner } = decoded(policy)
  if ((store(db).files.get(key)?.owner ?? owner) !== owner) return 'FileAlreadyExists'
  await storeFile(db, key, owner, file)
}

const text = (form: FormData, name: string) => String(form.get(name) ?? '')
const expiration = ({ db }: Call) => new Date(db.now() + PASS_LIVES).toISOString()

export default defineEndpoints({
  getAliOssToken: (call) => {
    const policy = encoded({
      owner: call.requireUser().userId,
      expiration: expiration(call),
      conditions: [
        ['content-length-range', 0, LARGEST],
        ['starts-with', '$key', `${BUCKET}/`],
      ],
    })
    return {
      bucketName: BUCKET,
      bucketUrl: `${call.origin}/upload/files`,
      accessKeyId: KEY_ID,
      policy,
      signature: signed(policy, call),
    }
  },

  [`/upload/oss/${BUCKET}`]: {
    raw: async (request, call) => {
      const form = await formOf(request)
      const key = text(form, 'key')
      const policy = text(form, 'policy')
      const wrong =
        text(form, 'OSSAccessKeyId') !== KEY_ID
          ? 'InvalidAccessKeyId'
          : (refusal(policy, text(form, 'signature'), call) ??
            (key.startsWith(`${BUCKET}/`) ? await keep(key, form.get('file'), policy, call) : 'AccessDenied'))
      if (wrong)
        return new Response(`<Error><Code>${wrong}</Code></Error>`, {
          status: 403,
          headers: { 'content-type': 'application/xml' },
        })
      return new Response(null, { status: text(form, 'success_action_status') === '200' ? 200 : 204 })
    },
  },

  getQiniuToken: (call) => {
    const policy = encoded({ owner: call.requireUser().userId, scope: BUCKET, expiration: expiration(call) })
    return `${KEY_ID}:${signed(policy, call)}:${policy}`
  },

  '/upload/qiniu': {
    raw: async (request, call) => {
      const form = await formOf(request)
      const [keyId, signature, policy] = text(form, 'token').split(':')
      const key = text(form, 'key')
      const wrong =
        keyId !== KEY_ID
          ? 'bad token'
          : (refusal(policy, signature, call) ?? (await keep(key, form.get('file'), policy, call)))
      return Response.json(wrong ? { error: wrong } : { key }, { status: wrong ? 401 : 200 })
    },
  },

  '/upload/files/*': {
    raw: (_request, { db, pathParam }) => {
      const file = store(db).files.get(pathParam.replace(/^\//, ''))
      return file
        ? new Response(new Uint8Array(file.content), { headers: { 'content-type': file.type } })
        : new Response('', { status: 404 })
    },
  },
})
