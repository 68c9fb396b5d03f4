/** The handbook for class officers, as HTML from the text editor of the staff. */
export const HANDBOOK = `<style>p { margin: 0 }</style>
<p>这份手册写给教练和班委。先看见人，再看见作业。</p>
<h2>开班前</h2>
<ul><li>逐一阅读学员的入学资料，记下每个人最想解决的问题。</li><li>按十人一组分好小组，请组长先做自我介绍。</li></ul>
<h2>学习中</h2>
<p>每晚九点查看完成情况。对连续两天没交作业的同学，私下问候一声，不在群里点名。</p>
<h4>怎样点评</h4>
<p>先说你看见了什么，再问一个问题；少给建议&nbsp;&amp;&nbsp;多给肯定。</p>
<h2>结业</h2>
<p>提醒大家：考试可以重考，积分达标后驾照会自动发放。</p>
<p>结业典礼的流程见<a href="https://example.com/graduation">典礼指南</a>。</p>`
