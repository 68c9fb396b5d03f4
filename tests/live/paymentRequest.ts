/** The parts of the message with which a live room requests a payment. */

/** The app has to trim the token, and to encode the two numbers in a URL. */
export const paymentSession = { accessToken: ' A ', orderNo: 'N/1', paymentNo: 'P&1' }

/** The order, as the live service has prepared it for WeChat. */
export const orderInfo = { appid: 'a', partnerid: 'b', prepayid: 'c', noncestr: 'd', timestamp: 5, sign: 'e' }
