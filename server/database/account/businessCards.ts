import { QR_CODE_STATUS } from '../../../src/apis/records/account'
import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { getQrCodePath } from '../../core/pictures/qrCode'
import { getSeedUser, type SeedUserKey } from '../../core/users'

/** Business cards, which users show to the people whom they have referred. */

interface BusinessCard {
  realname?: string
  telphone?: string
  profession?: string
  address?: string
  /** Others can see the card. */
  isActive: boolean
  /** A QR code with which others add the user in WeChat. They see it after the platform's staff have approved it. */
  qrCodeUrl?: string
  qrCodeStatus: (typeof QR_CODE_STATUS)[keyof typeof QR_CODE_STATUS]
}

interface Seed extends Pick<BusinessCard, 'realname' | 'profession' | 'address' | 'qrCodeStatus'> {
  user: SeedUserKey
}

const SEEDS: Seed[] = [
  {
    user: 'main',
    realname: '陆晓雯',
    profession: '家庭教育指导师',
    address: '杭州市西湖区文三路 90 号',
    qrCodeStatus: QR_CODE_STATUS.APPROVED,
  },
  {
    user: 'salesperson',
    realname: '向阳',
    profession: '课程顾问',
    address: '成都市武侯区科华北路 12 号',
    qrCodeStatus: QR_CODE_STATUS.PENDING,
  },
  {
    user: 'teacher',
    realname: '林静',
    profession: '家长教练',
    address: '上海市徐汇区田林路 38 号',
    qrCodeStatus: QR_CODE_STATUS.APPROVED,
  },
  {
    user: 'videoSharer',
    realname: '唐敏',
    profession: '营养师',
    address: '南京市鼓楼区中山北路 26 号',
    qrCodeStatus: QR_CODE_STATUS.REJECTED,
  },
]

const getBusinessCards = defineTable((db) => {
  const cards = new Map<number, BusinessCard>()
  for (const { user, ...fields } of SEEDS) {
    const { userId } = getSeedUser(db, user)
    const qrCodeUrl = getQrCodePath(`https://velmora.example/card/${userId}`)
    cards.set(userId, { ...fields, qrCodeUrl, isActive: true })
  }
  return cards
})

export const getBusinessCard = (db: Database, userId: number): BusinessCard =>
  getOrCreate(getBusinessCards(db), userId, () => ({ isActive: false, qrCodeStatus: QR_CODE_STATUS.NONE }))

/** For tests: the platform's staff approve or reject a QR code that is waiting for its review. */
export function reviewQrCode(db: Database, userId: number, isApproved: boolean) {
  const card = getBusinessCard(db, userId)
  if (card.qrCodeStatus !== QR_CODE_STATUS.PENDING) return
  card.qrCodeStatus = isApproved ? QR_CODE_STATUS.APPROVED : QR_CODE_STATUS.REJECTED
}
