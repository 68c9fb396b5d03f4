/** The web page with dietary guidelines, to which the food diary links. */

import { defineEndpoints } from '../core/endpoints'
import { createPageHandler, html } from '../core/webPage'

/**
 * The page shows one card for each entry, in this order, so a new guideline only needs an entry
 * here.
 */
const GUIDELINES = [
  { title: '食物多样', text: '每天吃12种以上食物，谷类为主，粗细搭配。' },
  { title: '多吃蔬果和奶豆', text: '餐餐有蔬菜，天天有水果，每天300毫升奶。' },
  { title: '鱼禽蛋肉要适量', text: '优先选鱼和禽，少吃肥肉和腌制肉。' },
  { title: '少盐少油少糖', text: '每天盐不超过5克，用白开水代替甜饮料。' },
  { title: '规律进餐，天天运动', text: '好好吃早餐，每天走六千步。' },
]

/**
 * The key is the path of the page, and the function supplies its title and body.
 */
export default defineEndpoints({
  '/diet-guideline': createPageHandler(() => ({
    title: '膳食指南',
    body: html`<img src="/static/banner/food-2.png" alt="" />${GUIDELINES.map(
        ({ title, text }) =>
          html`<section class="card">
            <h2>${title}</h2>
            <p>${text}</p>
          </section>`,
      )}`,
  })),
})
