import { expect, test } from 'vitest'
import { getSlides } from '@/pages/practicalUser/prizeDetail/slides'
import { Database } from '../../server/core/database'
import { createApiClient } from '../support/apiClient'

test('only its holder claims a certificate, and nobody sees it before that', async () => {
  const db = new Database()
  const [holder, other] = [createApiClient('main', db), createApiClient('teamLeader', db)]
  const { honorList } = await holder('getHonorList', { pageSize: 20 })
  const asked = { diplomaId: honorList!.find(({ receiveStatus }) => !receiveStatus)!.id }

  await expect(other('createDiploma', asked)).rejects.toMatchObject({ msg: '只能领取自己的证书' })
  await expect(holder('getHonorDetail', asked)).rejects.toMatchObject({ msg: '证书尚未领取' })
  await holder('createDiploma', asked)
  expect(await other('getHonorDetail', asked)).toMatchObject({ title: '优秀学员' })
})

test('the exam’s certificate is there once it is claimed', async () => {
  await expect(createApiClient('passedExaminee')('getPracticeExamDetail')).rejects.toMatchObject({
    msg: '您还没有领取证书',
  })
  expect((await createApiClient('certifiedExaminee')('getPracticeExamDetail')).blessing).toContain('通过考试')
})

test('a run’s home, courses and shares are for its students', async () => {
  const { todayList = [] } = await createApiClient('main')('getPracticeMainList', { activiteId: 301 })
  const course = { type: 12, id: todayList[0].courseId }
  expect((await createApiClient('main')('audioPlayNext', course)).playInfo?.duration).toBe(todayList[0].duration)

  const stranger = createApiClient('newcomer')
  const refused = { code: 1 }
  await expect(stranger('getPracticeMainList', { activiteId: 301 })).rejects.toMatchObject(refused)
  await expect(stranger('audioPlayNext', course)).rejects.toMatchObject(refused)
  await expect(stranger('getShareDetailData', { activityId: 301, studentId: 301001 })).rejects.toMatchObject(refused)
})

const board = {
  medalList: [
    { title: '好学', medalReceive: true, medalLevel: 2, medalPlan: 36, medalNormList: [5, 20, 50] },
    { title: '分享', medalLevel: 0, medalPlan: 0, medalNorm: 1 },
  ],
  medalSouvenirList: [{ title: '共读' }, { title: '早睡' }],
}
test.each<[query: Record<string, string>, initialIndex: number, notes: string[]]>([
  [{ type: '1', index: '0', medalLevel: '2' }, 1, ['已获得', '已获得', '未获得 · 进度 36/50']],
  [{ type: '1', index: '1', medalLevel: '0' }, 0, ['未获得 · 进度 0/1']],
  [{ type: '1', index: '9' }, 0, []],
  [{ type: '2', index: '7', chooseYear: '2024' }, 1, ['2024年纪念勋章', '2024年纪念勋章']],
])('the medals of %o', (query, expectedIndex, notes) => {
  const { slides, initialIndex } = getSlides(board, query)
  expect([initialIndex, slides.map(({ note }) => note)]).toEqual([expectedIndex, notes])
})
