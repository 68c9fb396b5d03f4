import { expect, test } from 'vitest'
import type { SeedUserKey } from '../../server/core/users'
import { startHttpServer } from '../support/httpServer'

const { server, createToken } = await startHttpServer()

const post = (path: string, fields: object) =>
  fetch(server.url + path, { method: 'POST', body: JSON.stringify(fields) })

/** The app requests a ticket for the website on which parent coaches see their orders. */
const requestTicket = (user: SeedUserKey) =>
  post('/live-api/api/v1/app/parent-coach/session/velmora-ticket', { velmoraToken: createToken(user) })

test('only parent coaches get a ticket for the website with their orders, and each ticket is valid once', async () => {
  expect((await requestTicket('teamLeader')).status).toBe(403)

  const response = await requestTicket('main')
  const { data } = await response.json()
  const loadOrders = () => post('/parent-coach/session', { ticket: data.ticket })
  expect((await loadOrders()).status).toBe(200)
  expect((await loadOrders()).status).toBe(401)
})
