import { PARTICIPANT_MODE } from '@/apis/records/trainingOrders'
import type { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { getOrders, payOrder } from '../../server/database/payment/orders'
import { findIdentity, type Identity } from '../../server/database/training/identities'
import { createApiClient } from '../support/apiClient'
import { NEW_BUYER } from './newPeople'

/**
 * Returns functions with which the user `newcomer`, who has no ticket yet, orders tickets on the mock server. The API
 * calls the id of a training `ticketId` or `trainingTicketId`.
 */
export function createTicketBuyer(db: Database) {
  const { userId, telephone } = getSeedUser(db, 'newcomer')
  const callApi = createApiClient('newcomer', db)
  return {
    userId,
    callApi,

    /** Orders a ticket for the user alone. Other `fields` can change that. */
    placeOrder: (trainingId: number, fields = {}) =>
      callApi('trainingGenerateOrder', {
        ticketId: trainingId,
        type: PARTICIPANT_MODE.BUYER,
        ...NEW_BUYER,
        telephone,
        ...fields,
      }),

    /** Marks an order as paid, without WeChat or Alipay. */
    payOrder(orderId: number | undefined) {
      const order = getOrders(db).find(({ id }) => id === orderId)!
      payOrder(db, order)
    },

    // In spite of its name, the endpoint `getUnpaidOrder` also returns paid orders.
    getUnpaidOrder: (trainingId: number) => callApi('getUnpaidOrder', { trainingTicketId: trainingId, orderStatus: 0 }),
    getPaidOrder: (trainingId: number, orderId?: number) =>
      callApi('getUnpaidOrder', { trainingTicketId: trainingId, orderStatus: 1, orderId }),

    getStatus: (trainingId: number) => callApi('getTrainingTicketUserStatus', { trainingTicketId: trainingId }),

    async countTicketsLeft(trainingId: number): Promise<number> {
      const { surplusCount } = await callApi('getTrainingTicketDetail', { trainingTicketId: trainingId })
      return surplusCount!
    },
  }
}

/** The fields of an order for the buyer and this companion. */
export const toCompanionFields = ({ name, idCard }: Identity) => ({
  type: PARTICIPANT_MODE.BUYER_AND_COMPANION,
  colleaguesName: name,
  colleaguesIdCard: idCard,
  colleaguesTelephone: '13900000000',
})

export const getIdentity = (db: Database, user: SeedUserKey) => findIdentity(db, getSeedUser(db, user).userId)!
