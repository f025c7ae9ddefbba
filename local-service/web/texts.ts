import { offers } from '../routes/users/offers.ts';
import { html, page } from './html.ts';

export const termsPage = () =>
  page(
    '服务条款',
    html`<div class="wide">
      <h2>服务条款</h2>
      <p>这是随 Kiv Zidever 安装的演示服务，只在这台电脑上运行。</p>
      <p>
        它的回答、数据和报告都是演示内容，不构成法律、财税、医疗或投资意见，请不要据此作出决定。
      </p>
      <p>连接正式服务后，以正式服务的条款为准。</p>
    </div>`,
  );

export const privacyPage = () =>
  page(
    '隐私政策',
    html`<div class="wide">
      <h2>隐私政策</h2>
      <p>演示服务不把任何内容发送到这台电脑以外。</p>
      <p>为了让你重启后保持登录，它会在数据目录里保存邮箱、用户名和登录凭证的摘要，不保存密码。</p>
      <p>对话和上传的文件处理完就丢弃。</p>
    </div>`,
  );

export const solutionsPage = () =>
  page(
    '方案管理',
    html`<div class="wide">
      <h2>方案管理</h2>
      <p class="note">演示服务里的方案只能查看，不能修改。</p>
      <table>
        <tr>
          <th>方案</th>
          <th>编号</th>
          <th>专家</th>
        </tr>
        ${offers.map(
          ({ id, name, team }) =>
            html`<tr>
              <td>${name}</td>
              <td>${id}</td>
              <td>${team.join('、')}</td>
            </tr>`,
        )}
      </table>
    </div>`,
  );

export const knowledgeBasePage = (id: string) =>
  page(
    '知识库',
    html`<div class="wide">
      <h2>知识库 ${id}</h2>
      <p>演示服务没有在线编辑器。请在 Kiv Zidever 的知识库标签里上传文档。</p>
    </div>`,
  );
