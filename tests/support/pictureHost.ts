import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { createPhoto } from './album.ts'

/**
 * Starts a picture host that only allows scripts to read a picture if the request names its origin. There is a
 * `/photo.png`, but no `/avatar.png`.
 */
export function startPictureHost() {
  const server = createServer(({ url, headers }, response) => {
    if (url === '/avatar.png') {
      response.writeHead(404).end()
      return
    }
    if (headers.origin) response.setHeader('access-control-allow-origin', '*')
    response.setHeader('cache-control', 'max-age=600').end(createPhoto('a').buffer)
  }).listen(0)
  const { port } = server.address() as AddressInfo
  return { url: `http://localhost:${port}`, close: () => server.close() }
}
