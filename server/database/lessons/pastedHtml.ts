/**
 * A text that an editor has pasted from another website. It is as wide as a computer's screen, has its own colors, and
 * contains pictures that a script would have loaded. The mock server appends this text to a lesson, to the introduction
 * of a column, to a product of the shop and to an agreement, so that the app has to cope with such HTML.
 */
export const createPastedHtml = (origin: string) => `
<section style="width: 677px; margin: 0 -16px; padding: 20px 16px; box-sizing: border-box; font-size: 16px; letter-spacing: 0.544px;">
<section style="width: 645px; height: 44px; background: rgb(16, 122, 110);"><h2 style="margin: 0; color: #ffffff; line-height: 44px; text-indent: 1em;">新朋友小指南</h2></section>
<p style="width: 645px; white-space: nowrap;"><span style="color: rgb(63, 63, 63);">第一次来，不用着急。先从每天十分钟开始，遇到问题随时找我们，其余的以后慢慢熟悉。</span></p>
<section><section style="text-align: center;"><img data-src="${origin}/static/cover/study-2.png" src="data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=" width="1080" height="608" style="width: 645px; height: 363px;"></section></section>
<section style="height: 2px; background: rgb(16, 122, 110);"><br></section>
<h3>第一周，每天一小步</h3>
<ol><li>选一个固定的时间</li><li>把耳机放在手边</li><li>听完一节短课</li><li>记下一句话</li><li>今晚就试一次</li><li>没做到也没关系</li><li>给老师留一条言</li><li>看看别人的办法</li><li>周末和孩子聊聊</li><li>约一位朋友同行</li><li>定下一周的小目标</li></ol>
<h3>一周可以这样安排</h3>
<table width="760" border="1"><tbody>
<tr><th width="95">时间</th><th width="95">周一</th><th width="95">周二</th><th width="95">周三</th><th width="95">周四</th><th width="95">周五</th><th width="95">周六</th><th width="95">周日</th></tr>
<tr><td>早上</td><td>听短课</td><td>听短课</td><td>听短课</td><td>听短课</td><td>听短课</td><td>睡个懒觉</td><td>一起做早饭</td></tr>
<tr><td>睡前</td><td>读绘本</td><td>聊聊天</td><td>读绘本</td><td>聊聊天</td><td>读绘本</td><td>看星星</td><td style="white-space: nowrap;">说说这一周最开心的事</td></tr>
</tbody></table>
<p>有事可以找：</p>
<table width="600"><tbody><tr><td width="150"><p>报名和缴费</p></td><td width="150"><p>13800001000</p><p>13900001000</p></td><td width="300"><p>周一到周五，早上九点到下午六点，节假日除外</p></td></tr></tbody></table>
<p>遇到问题，给我们留言。可以照着写：</p>
<pre>问题：课程打不开    手机：安卓    网络：家里的无线网    什么时候开始的：昨天晚上
已经试过：重新打开、换网络</pre>
<p>客服电话：<a href="tel:400-000-1000">400-000-1000</a>，网站：<a href="www.velmora.example">www.velmora.example</a>。也可以先看<a href="https://www.velmora.example/help">常见问题</a>，或者<a href="/pages/profile/guideForUse/GuideForUse">使用指南</a>。</p>
<p>完整的说明在这里：https://www.velmora.example/help/2026/getting-started/first-week-with-your-family.html?from=article&amp;chapter=3</p>
<p>坐久了，跟着动一动：</p>
<p><video src="${origin}/media/stretch.webm" poster="${origin}/static/cover/sport-2.png" width="1280" height="720"></video></p>
<p>睡前放一段，也很好：</p>
<p><audio src="${origin}/media/bedtime.webm"></audio></p>
</section>`
