import { REFUND_STATUS } from '../../src/apis/records/training.ts'
import type { Database } from '../../server/core/database.ts'
import { orders } from '../../server/database/payment/orders.ts'
import { findValidTicket } from '../../server/training/electronicTickets.ts'
import { submissionList } from '../support/submissionList.ts'
import { getButtonAnywhere, getTopPage, tap } from '../support/pageActions.ts'
import { at } from './walking.ts'

const closed = (kind: string) => (db: Database) =>
  orders(db).filter((order) => order.kind === kind && order.userId === 1001 && order.state === 'closed').length

export default submissionList([
  {
    title: 'an application for a refund',
    path: at('ticketForm/TicketForm?id=82'),
    fillForm: (on) => getTopPage(on).getByRole('textbox').fill('临时要出差'),
    submit: (on) => tap(on, '提交'),
    endpoint: 'refundTicket',
    countReceived: (db) => Number(findValidTicket(db, 1001, 82)?.refundStatus === REFUND_STATUS.APPLIED),
    draftText: '临时要出差',
  },
  {
    title: 'the end of an unpaid ticket order',
    path: at('myNewTickets/MyNewTickets?id=87&type=purchase'),
    fillForm: (on) => getButtonAnywhere(on, '取消订单').isEnabled(),
    submit: (on) => tap(on, '取消订单'),
    endpoint: 'closeOrder',
    countReceived: closed('training'),
    hasNoInput: true,
  },
  {
    title: 'the end of an unpaid electronic ticket',
    path: at('ticketDetail/TicketDetail?id=203'),
    fillForm: (on) => getButtonAnywhere(on, '取消订单').isEnabled(),
    submit: (on) => tap(on, '取消订单'),
    endpoint: 'closeTicketOrder',
    countReceived: closed('electronicTicket'),
    hasNoInput: true,
  },
])
