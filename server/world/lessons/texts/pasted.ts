/**
 * A guide as editors paste it from another site's article: as wide as a desk's screen, with its own colours, and pictures
 * that wait for a script. It stands below the text of a lesson, a column's introduction, one of the goods and an agreement.
 */
export const pasted = (origin: string) => `
<section style="width: 677px; margin: 0 -16px; padding: 20px 16px; box-sizing: border-box; font-size: 16px; letter-spacing: 0.544px;">
<section style="width: 645px; height: 44px; background: rgb(16, 122, 110);"><h2 style="margin: 0; color: #ffffff; line-height: 44px; text-indent: 1em;">新朋友小指南</h2></section>
<p style="width: 645px; white-space: nowrap;"><span style="color: rgb(63, 63, 63);">第一次来，不用着急。先看看怎样开始，再记下遇到问题找谁，其余的以后慢慢熟悉。</span></p>
<section><section style="text-align: center;"><img data-src="${origin}/static/cover/study-2.png" src="data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=" width="1080" height="608" style="width: 645px; height: 363px;"></section></section>
<h3>第一周，每天一小步</h3>
<ol><li>选一个固定的时间</li><li>把耳机放在手边</li><li>听完一节短课</li><li>记下一句话</li><li>今晚就试一次</li><li>没做到也没关系</li><li>给老师留一条言</li><li>看看别人的办法</li><li>周末和孩子聊聊</li><li>约一位朋友同行</li><li>定下一周的小目标</li></ol>
<h3>遇到问题找谁</h3>
<table width="760" border="1"><tbody>
<tr><th width="150">问题</th><th width="230">先试一试</th><th width="150">找谁</th><th width="130">时间</th><th width="100">多久回复</th></tr>
<tr><td>课程打不开</td><td style="white-space: nowrap;">换一个网络，再打开一次</td><td>学习助教</td><td>每天 9:00–21:00</td><td>当天</td></tr>
<tr><td>包裹没收到</td><td style="white-space: nowrap;">在订单里看看物流走到哪里</td><td>商城客服</td><td>工作日 9:00–18:00</td><td>两天内</td></tr>
</tbody></table>
<p>留言时，可以照着写：</p>
<pre>问题：课程打不开    手机：安卓    网络：家里的无线网    什么时候开始的：昨天晚上
已经试过：重新打开、换网络</pre>
<p>客服电话：<a href="tel:400-000-1000">400-000-1000</a>，网站：<a href="www.velmora.example">www.velmora.example</a>。也可以先看<a href="https://www.velmora.example/help">常见问题</a>，或者<a href="/pages/profile/guideForUse/GuideForUse">使用指南</a>。</p>
<p>完整的说明在这里：https://www.velmora.example/help/2026/getting-started/first-week-with-your-family.html?from=article&amp;chapter=3</p>
<p>坐久了，跟着动一动：</p>
<p><video src="${origin}/media/stretch.webm" poster="${origin}/static/cover/sport-2.png" width="1280" height="720"></video></p>
<p>睡前放一段，也很好：</p>
<p><audio src="${origin}/media/bedtime.webm"></audio></p>
</section>`
