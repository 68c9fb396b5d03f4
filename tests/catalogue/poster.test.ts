import { describe, expect, test } from 'vitest'
import { POSTER_TYPE } from '@/apis/records/posters'
import { getPosterOffer, parsePosterQuery, toOrderFields } from '@/pages/profile/columnPurchase/poster'

const COLUMN_ID = 21
const TEACHER_ID = 102
const parsePoster = (type: number) =>
  parsePosterQuery({
    type: String(type),
    columnId: String(COLUMN_ID),
    teacherId: String(TEACHER_ID),
    recommendId: '0',
  })

describe.each([
  {
    name: 'the membership',
    type: POSTER_TYPE.MEMBERSHIP,
    learningPage: '/pages/home/curriculum/Curriculum?columnId=21',
    orderFields: { buyType: 'VIP', sourceId: TEACHER_ID },
  },
  {
    name: 'a column of the platform',
    type: POSTER_TYPE.PLATFORM_COLUMN,
    learningPage: '/pages/home/curriculum/Curriculum?columnId=21',
    orderFields: { buyType: 'COLUMN', sourceId: COLUMN_ID },
  },
  {
    name: 'a column of a teacher',
    type: POSTER_TYPE.TEACHER_COLUMN,
    learningPage: '/pages/home/teachersList/TeachersList?columnId=21&teacherId=102',
    orderFields: { buyType: 'COLUMN', sourceId: COLUMN_ID },
  },
  {
    name: 'a team column',
    type: POSTER_TYPE.TEAM_COLUMN,
    learningPage: '/pages/team/teamServiceDetails/TeamServiceDetails?columnId=21',
    orderFields: { buyType: 'TEAM', sourceId: COLUMN_ID },
  },
])('a poster for $name', ({ type, learningPage, orderFields }) => {
  const poster = parsePoster(type)

  test('leads to the page with the courses', () => {
    expect(getPosterOffer(poster)).toMatchObject({ learningPage })
  })

  test('names the product in the order, and no recommender if there is none', () => {
    const fields = toOrderFields(poster, '9.90')
    expect(fields).toMatchObject({ ...orderFields, promoteId: 0, price: '9.90' })
    expect(fields).not.toHaveProperty('teamRecommendId')
  })
})

test.each([{ type: undefined }, { type: '7' }])('a poster with the type $type sells nothing', ({ type }) => {
  expect(getPosterOffer(parsePosterQuery(type === undefined ? {} : { type }))).toBeUndefined()
})
