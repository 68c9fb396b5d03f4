import { createServer } from 'node:http'
import { createServer as createVite } from 'vite'
import { signSettings } from './core/settings'
import { createStandIn } from './core/standIn'

/** The app and its stand-in server in one process, on one address. */
const port = Number(process.env.PORT || 5173)
const clock = () => new Date().toTimeString().slice(0, 8)
const server = createServer()
const giveUp = (why: string) => {
  console.error(why)
  process.exit(1)
}
if (!(port > 0 && port < 65536)) giveUp(`PORT has to be a number from 1 to 65535, not "${process.env.PORT}".`)
server.once('error', (error: NodeJS.ErrnoException) => {
  giveUp(
    error.code === 'EADDRINUSE'
      ? `Port ${port} is taken. Choose another: PORT=${port + 1} npm start`
      : `The server couldn't start: ${error.message}`,
  )
})
server.listen(port, process.env.HOST || 'localhost', async () => {
  const standIn = await createStandIn({ ...signSettings(), log: (line) => console.log(`${clock()} ${line}`) })
  const vite = await createVite({ mode: 'dev', server: { middlewareMode: true, hmr: { server } }, appType: 'spa' })
  server.on('request', async (request, response) => {
    // The app's own sources are Vite's; everything else is asked of the platform's server.
    if (!(await standIn.handle(request, response))) vite.middlewares(request, response)
  })
  console.log(
    `\n  Velmora is running: http://localhost:${port}/\n  Log in with any phone number; the SMS code appears here.\n`,
  )
})
