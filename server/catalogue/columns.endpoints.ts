import { sumOf } from '../core/rows'
import {
  categories,
  columnOf,
  columns,
  experts,
  homePage,
  html,
  membership,
  offered,
  pasted,
  readsOf,
  type Column,
  type Piece,
} from '../world/lessons/content'
import { yuan } from '../world/payment/orders'
import { buyStatus, owns, soundFor, type BuyStatus } from '../world/membership/ownership'
import { upgradeFor } from '../world/membership/upgrade'
import { family, pageOf, refuse, type Call } from '../core/family'
import { svgResponse } from '../core/pictures/artwork'
import { introduction, type Block } from '../core/pictures/introductions'

/** Columns: their courses, what they are about, and what they and the membership cost. */

const PLATFORM = 1
const platformColumns = columns.filter(({ writerId }) => writerId === PLATFORM)
const column = (id: string) => columnOf(id) ?? refuse(1, '专栏不存在')

const courseRow = ({ world, member, origin }: Call, course: Piece) => ({
  courseId: course.id,
  courseTitle: course.title,
  courseCreateTime: course.created,
  courseReadCounts: readsOf(world, course),
  audioId: course.audioId,
  playAddr: course.path && origin + soundFor(world, member, course).path,
  hasVideo: Boolean(course.video),
  isBuy: course.free || buyStatus(world, member, course) !== 'MEMBER' ? 1 : 0,
})

function coursePage(call: Call, courses: Piece[]) {
  const { order, currentPage, pageSize } = call.fields
  return pageOf(order === 'desc' ? [...courses].reverse() : courses, currentPage, pageSize).map((course) =>
    courseRow(call, course),
  )
}

const learners = (all: Column[]) => sumOf(all, (one) => one.learners)

function columnStatus({ world, member }: Call, { id }: Column): BuyStatus {
  const status = buyStatus(world, member, { id: 0, columnId: id })
  return status === 'MEMBER' &&
    offered('course', id).some((course) => owns(world, member?.userId, 'courses', course.id))
    ? 'SINGLE'
    : status
}

const membershipPicture = (): Block[] => [
  { hero: '/static/cover/family-1.png', title: membership.name, line: '一次加入，终身陪伴全家学习' },
  { heading: '加入以后，这些专栏都能学' },
  ...platformColumns.map(({ cover, name, line }) => ({ picture: cover, title: name, line })),
  { heading: '每天十分钟就够' },
  {
    points: [
      '音频、视频和图文，做饭、坐车时都能听',
      '学完写一写家里的变化，老师会来看',
      '新课上线，会员直接学，不用再买',
    ],
  },
  { heading: '放心加入' },
  {
    points: [
      '付款前会再次确认金额，健康豆可以抵扣',
      '加入后有专属助教，有问题随时问',
      '已经买过专栏？七天内补差价就能升级',
    ],
  },
]

/** The introduction's own words, block by block. */
const columnPicture = ({ cover, name, line, introduction: words, expert: id }: Column): Block[] => {
  const { avatar, name: teacher, job, motto } = experts.find((one) => one.id === id)!
  return [
    { hero: cover, title: name, line },
    ...words
      .trim()
      .split('\n')
      .map((row): Block =>
        row.startsWith('## ')
          ? { heading: row.slice(3) }
          : /^(- |\d\. )/.test(row)
            ? { points: [row.replace(/^\S+ /, '')] }
            : { text: row },
      ),
    { heading: '主讲老师' },
    { picture: avatar, title: `${teacher} · ${job}`, line: motto },
  ]
}

const WITH_PASTED = 12

export default family({
  '/introductions/*': {
    raw(_, { rest }) {
      const found = columnOf(rest.replace('.svg', ''))
      return svgResponse(introduction(found ? columnPicture(found) : membershipPicture()))
    },
  },

  getCourseList: (call) => {
    const { columnId, categoryId, cateId } = call.fields
    const chosen = Number(columnId) ? column(columnId) : undefined
    const shown = chosen
      ? offered('course', chosen.id)
      : platformColumns.flatMap(({ id }) => offered('course', id)).sort((a, b) => a.created - b.created)
    return {
      cateName: homePage(call.world).sections.find((section) => section.cateId === Number(cateId))?.name,
      courseList: coursePage(
        call,
        shown.filter(({ category }) => !Number(categoryId) || category === Number(categoryId)),
      ),
      columnList: platformColumns.map(({ id, name }) => ({ code: id, value: name })),
      categoryPojoList: categories.map(({ id, name }) => ({ code: id, value: name })),
      readCounts: learners(platformColumns),
    }
  },

  getFamousTeacherCourseList: (call) => {
    const { expert: id, line, learners: readCounts, id: columnId } = column(call.fields.ownerId)
    const expert = experts.find((one) => one.id === id)!
    return {
      courseList: coursePage(call, offered('course', columnId)),
      total: offered('course', columnId).length,
      teacherInfo: {
        teacherLogo: expert.avatar,
        headTitle: expert.job,
        expertName: expert.name,
        vision: line,
        readCounts,
      },
    }
  },

  getTeacherDetail: (call) => {
    const { world, member, fields, origin } = call
    const found = column(fields.columnId)
    const userBuyStatus = columnStatus(call, found)
    const expert = experts.find(({ id }) => id === found.expert)!
    const sample = offered('course', found.id).find(({ path }) => path)
    const upgrade = upgradeFor(world, member?.userId)
    return {
      vipprice: found.writerId === PLATFORM ? yuan(upgrade.price) : null,
      columnPrice: yuan(found.price),
      userBuyStatus,
      countDown: userBuyStatus === 'COLUMN' ? upgrade.secondsLeft : 0,
      audioPlayAddress: sample ? origin + sample.path : '',
      audioId: sample ? 60_000 + found.id : 0,
      duration: sample?.seconds ?? 0,
      audioIntroduction: sample ? `先听一段：${sample.title}` : '',
      courseIntroduction: html(found.introduction, origin) + (found.id === WITH_PASTED ? pasted(origin) : ''),
      teacherIntroduction: html(`## ${expert.name} · ${expert.job}\n${expert.about.trim()}`, origin),
      teacherLogo: found.cover,
      shareTitle: found.name,
      shareContent: found.line,
      shareLogo: found.cover.replace('/cover/', '/square/'),
    }
  },

  introduction: (call) => {
    const { world, member, fields, origin } = call
    if (fields.type !== '1') {
      const found = column(fields.columnId)
      const status = columnStatus(call, found)
      return {
        columnId: found.id,
        columnName: found.name,
        countDown: 0,
        introduceImg: `${origin}/introductions/${found.id}.svg`,
        purchased: status === 'VIP' || status === 'COLUMN' ? 1 : 0,
        price: yuan(found.price),
      }
    }
    const { price, secondsLeft } = upgradeFor(world, member?.userId)
    const isVip = Boolean(member?.vip)
    return {
      columnId: homePage(world).mainColumnId,
      columnName: membership.name,
      countDown: isVip ? 0 : secondsLeft,
      introduceImg: `${origin}/introductions/member.svg`,
      purchased: isVip ? 1 : 0,
      price: yuan(price),
    }
  },

  buyFreeVip: ({ world, me }) => {
    const member = me()
    if (member.vip) refuse(1, '您已经是会员了')
    if (upgradeFor(world, member.userId).price > 0) refuse(1, '暂不符合免费升级条件')
    member.vip = true
  },
})
