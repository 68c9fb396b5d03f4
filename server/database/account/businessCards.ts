/** The mock server's business cards. Users show them to the people whom they have referred. */

import { QR_CODE_STATUS } from '../../../src/apis/records/account'
import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { getQrCodePath } from '../../core/pictures/qrCode'
import { getSeedUser, type SeedUserKey } from '../../core/users'

interface BusinessCard {
  realname?: string
  /** If this is missing, the card shows the phone number of the account. */
  phone?: string
  profession?: string
  address?: string
  isVisibleToOthers: boolean
  /**
   * The QR code with which others add the user in WeChat. They only see it once the platform's staff have approved it.
   */
  qrCodeUrl?: string
  qrCodeStatus: QrCodeStatus
}
type QrCodeStatus = (typeof QR_CODE_STATUS)[keyof typeof QR_CODE_STATUS]

interface SeedCard extends Pick<BusinessCard, 'realname' | 'profession' | 'address' | 'qrCodeStatus'> {
  user: SeedUserKey
}

const SEED_CARDS: SeedCard[] = [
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
  for (const { user, ...fields } of SEED_CARDS) {
    const { userId } = getSeedUser(db, user)
    const qrCodeUrl = getQrCodePath(`https://velmora.example/card/${userId}`)
    cards.set(userId, { ...fields, qrCodeUrl, isVisibleToOthers: true })
  }
  return cards
})

/**
 * Returns a user's card. If there is none yet, creates one that others can't see. Changes to the returned object are
 * stored.
 */
export const getBusinessCard = (db: Database, userId: number): BusinessCard =>
  getOrCreate(getBusinessCards(db), userId, () => ({ isVisibleToOthers: false, qrCodeStatus: QR_CODE_STATUS.NONE }))

/** Approves a QR code that is waiting for its review, as the platform's staff would. Only for tests. */
export function approveQrCode(db: Database, userId: number) {
  const card = getBusinessCard(db, userId)
  if (card.qrCodeStatus !== QR_CODE_STATUS.PENDING) throw new Error('The QR code is not waiting for a review.')
  card.qrCodeStatus = QR_CODE_STATUS.APPROVED
}
