/**
 * The parts of the message with which a live room requests a payment. The app has to trim the token, and to encode the
 * numbers in a URL.
 */
export const session = { accessToken: ' A ', orderNo: 'N/1', paymentNo: 'P&1' }
export const orderInfo = { appid: 'a', partnerid: 'b', prepayid: 'c', noncestr: 'd', timestamp: 5, sign: 'e' }
