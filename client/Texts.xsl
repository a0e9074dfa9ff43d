<?xml version="1.0" encoding="utf-8"?>
<!-- Joins the features' texts into the string table of one language. -->
<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns:ms="urn:schemas-microsoft-com:xslt" exclude-result-prefixes="ms">
  <xsl:output indent="yes"/>
  <xsl:param name="language"/>

  <xsl:template match="/">
    <xsl:variable name="sorted">
      <xsl:for-each select="document(files/file)/texts/string">
        <xsl:sort select="@name"/>
        <xsl:if test="not(vi) or not(en)">
          <xsl:message terminate="yes">The text <xsl:value-of select="@name"/> needs both languages.</xsl:message>
        </xsl:if>
        <string name="{@name}"><xsl:value-of select="*[name() = $language]"/></string>
      </xsl:for-each>
    </xsl:variable>
    <xsl:for-each select="ms:node-set($sorted)/string[@name = following-sibling::string[1]/@name]">
      <xsl:message terminate="yes">There are two texts <xsl:value-of select="@name"/>.</xsl:message>
    </xsl:for-each>
    <texts>
      <group>
        <xsl:copy-of select="$sorted"/>
      </group>
    </texts>
  </xsl:template>
</xsl:stylesheet>
