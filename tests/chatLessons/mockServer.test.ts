import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { createApiClient } from '../support/apiClient'

test('each friend who opens a shared lesson counts once, until it is unlocked', async () => {
  const db = new Database()
  const sharer = createApiClient('customer', db)
  const visit = (who: number | 'guest') =>
    createApiClient(who, db)('introduceStudy', { interactId: 805, parentId: 1003 })
  const firstStep = () => sharer('particulars', { interactId: 805, processNumber: 1 })

  for (const who of [2, 'guest', 4, 4] as const) await visit(who)
  expect(await sharer('interactUnlock', { learnId: 805 })).toMatchObject({ lockState: 0, needToShareNum: 1 })
  await expect(firstStep()).rejects.toMatchObject({ msg: '该课程还没有解锁' })
  await visit(5)
  expect(await firstStep()).toMatchObject({ dataCode: 1 })
})
