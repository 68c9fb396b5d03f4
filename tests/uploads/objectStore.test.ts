// @vitest-environment node
/** How the mock server stores the files that users upload. */

import { expect, test } from 'vitest'
import type { SeedUserKey } from '../../server/core/users'
import { startHttpServer } from '../support/httpServer'

const { server, sendRequest } = await startHttpServer()

/** The HTTP statuses with which the server responds to an upload. */
const STATUS = { STORED: 204, FORBIDDEN: 403 }

const loadFile = (key: string) => fetch(`${server.url}/upload/files/${key}`)

/** Uploads a file with a login of this user, and returns the HTTP status. */
async function uploadAs(user: SeedUserKey, key: string, file: Blob): Promise<number> {
  const { data } = await sendRequest<Record<string, string>>(user, '/vlmr/web/getAliOssSignature')
  const { accessKeyId, policy, signature } = data
  const form = new FormData()
  const fields = { key, policy, signature, OSSAccessKeyId: accessKeyId }
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  form.append('file', file)
  const { status } = await fetch(`${server.url}/upload/oss/velmora-demo`, { method: 'POST', body: form })
  return status
}

// If the server sent uploads as HTML or SVG, users could upload a page with scripts, and send its address to others.
test.each([
  { uploadedAs: 'image/jpeg', servedAs: 'image/jpeg' },
  { uploadedAs: 'video/webm;codecs=vp9', servedAs: 'video/webm' },
  { uploadedAs: 'text/html', servedAs: 'application/octet-stream' },
  { uploadedAs: 'image/svg+xml', servedAs: 'application/octet-stream' },
  { uploadedAs: 'video/x+xml', servedAs: 'application/octet-stream' },
  { uploadedAs: 'image/png,text/html', servedAs: 'application/octet-stream' },
])('a file that was uploaded as $uploadedAs is served as $servedAs', async ({ uploadedAs, servedAs }) => {
  const key = 'velmora-demo/page'
  expect(await uploadAs('main', key, new Blob(['<script></script>'], { type: uploadedAs }))).toBe(STATUS.STORED)
  const { headers } = await loadFile(key)
  expect(headers.get('content-type')).toBe(servedAs)
})

test('a user can’t replace the file of another user', async () => {
  const key = 'velmora-demo/text'
  expect(await uploadAs('main', key, new Blob(['original']))).toBe(STATUS.STORED)
  expect(await uploadAs('customer', key, new Blob(['replacement']))).toBe(STATUS.FORBIDDEN)
  const file = await loadFile(key)
  expect(await file.text()).toBe('original')
})
