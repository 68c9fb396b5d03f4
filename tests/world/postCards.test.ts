import { expect, test } from 'vitest'
import { cardOf } from '@/components/posts/postCards'
import { FORUM } from '@/services/posts/post'
import { World } from '../../server/core/world'
import { aboutLesson, SUBJECTS } from '../../server/homework/about'
import { formOf } from '../../server/world/selfCheck/forms'
import { askAs } from '../support/standIn'

test('every card in the circle’s feed leads to the lesson or the form that it names', async () => {
  const ask = askAs(2, new World())
  const content = '照着视频做了一遍，孩子吃得很香。'
  await ask('submitLesson', { pkId: 7002, content, postRight: 1, shortVideoHomework: 1 })
  const { circlePostVoList } = await ask('getNewestPostsList', { currentPage: 1, pageSize: 1000 })
  const linked = circlePostVoList!.filter((post) => cardOf(post)?.link)

  const names = linked.flatMap(({ forumId, selfCheckInfoId = 1, postResourceVo: card }) => {
    if (forumId === FORUM.SELF_CHECK) return { shown: card?.resourceName, found: formOf(selfCheckInfoId).name }
    if (forumId !== FORUM.HOMEWORK || !card) return []
    const subject = Object.values(SUBJECTS).find(({ resourceType }) => resourceType === card.resourceType)!
    return { shown: card.resourceName, found: aboutLesson(subject, card.resourceId)?.name }
  })
  expect(names.length).toBeGreaterThan(10)
  expect(names.filter(({ shown, found }) => shown !== found)).toEqual([])
})
