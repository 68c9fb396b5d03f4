/** The parts of the message with which a live room requests a payment. The values show whether they are trimmed and encoded. */

export const session = { accessToken: ' A ', orderNo: 'N/1', paymentNo: 'P&1' }
export const orderInfo = { appid: 'a', partnerid: 'b', prepayid: 'c', noncestr: 'd', timestamp: 5, sign: 'e' }
