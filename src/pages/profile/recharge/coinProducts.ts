/**
 * The amounts of coins that users can buy from Apple, with their prices in yuan. `coins` is only shown: the server
 * itself knows how many coins belong to a product.
 */
export const COIN_PRODUCTS = [
  { coins: 4.8, price: 6 },
  { coins: 54.4, price: 68 },
  { coins: 166.4, price: 208 },
  { coins: 558.4, price: 698 },
  { coins: 798.4, price: 998 },
  { coins: 1598.4, price: 1998 },
].map((product) => ({ ...product, productId: `com.velmora.velmoraapp${product.price}` }))
